"""Neighbours, and other places."""


class Company:
    def meet(self):
        """Somebody comes by, wants something or gives it."""
        name = self.dice.choice(('marlow', 'tilda', 'otto', 'juno', 'quill', 'pip', 'bracken', 'mo_and_bo'))
        deed = self.dice.choice(('befriend', 'help', 'help', 'ask 105', 'ask 101', 'answer', 'give', 'return', 'decline', 'part'))
        self.do(f'server neighbour {name} {deed}')
        self.run(1)

    def visit(self):
        if not self.do(f'console "visit {self.dice.choice((2001, 2002, 2003))}"')['ok']:
            return
        self.run(1)
        self.do('wait loaded 60')
        self.look()
        for _ in range(self.dice.randrange(1, 9)):
            self.find_entity()
            self.run(self.dice.choice((0.2, 1, 3)))
        if self.dice.random() < 0.7:
            self.do('tap HomeButton')
            self.do('wait loaded 60')
            self.look()

    def travel(self):
        """To the valley, or to the map of an expedition, where there is much to clear."""
        explores = any(quest['id'] == 3107 for quest in self.show('quests') or []) and self.dice.random() < 0.7
        self.do(f'console "location {"UFO01" if explores else "valley"}"')
        self.do('wait loaded 60')
        self.run(1)
        self.look()
        for _ in range(self.dice.randrange(0, 12 if explores else 5)):
            if self.find_entity() and explores:
                self.run(0.5)
                self.do(self.pilot.script[-2])  # the first tap tells the price
                self.run(self.dice.choice((0.2, 1, 4)))
        self.do('console "location def"')
        self.do('wait loaded 60')
