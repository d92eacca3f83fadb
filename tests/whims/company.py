"""Neighbours, and other places."""
import json

from judge.judge import PATIENCE


FRIENDS = 'marlow', 'tilda', 'otto', 'juno', 'quill', 'pip', 'bracken', 'mo_and_bo'
CLUBS = 54, 82, 213
GATES, GHOSTS = (1138,), range(1080, 1085)


class Company:
    def meet(self):
        """Somebody comes by, wants something or gives it."""
        name = self.dice.choice(FRIENDS)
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

    def thank(self):
        """Friends have lent a hand at some buildings. He thanks them, or not."""
        for _ in range(self.dice.randrange(1, 5)):
            self.do(f'server neighbour {self.dice.choice(FRIENDS)} help')
        self.run(2)
        for _ in range(self.dice.randrange(1, 5)):
            if self.do('tap ActionTooltips/helptooltip')['ok']:
                self.run(1)
                self.do('tap helptooltip/Buttons/' + self.dice.choice(('Accept', 'Accept', 'Accept', 'Decline')))
                self.run(self.dice.choice((0.2, 2)))

    def write_letters(self):
        """Wakes whoever has dozed off, and takes what has come."""
        if not self.do('tap FriendsButtonLayout/animation/Button')['ok']:
            return
        self.run(1)
        for what in ('text "Wake up"', 'Content/Call'):
            self.do('tap ' + what)
            self.run(self.dice.choice((0.5, 2)))
        if self.dice.random() < 0.7:
            self.do(f'wait idle {PATIENCE}')  # nobody hears a call that is still on its way
            self.do(f'server neighbour {self.dice.choice(("tilda", "tilda") + FRIENDS)} return')
            self.run(self.dice.choice((0.5, 3)))
        if self.dice.random() < 0.7:
            self.do('tap SocialWindow/Content/Tabs/Mail')
            self.run(1)
            self.do('tap text "Take all"')
            self.run(1)
        self.use_window()

    def celebrate(self):
        """A party, often over a slow line."""
        clubs = [key for key, one in self.known.items() if one['entityId'] in CLUBS]
        if self.dice.random() < 0.5:
            self.do(f'server delay {self.dice.choice((3, 10, 25))}')
        if clubs and self.do(f'tap entity {self.dice.choice(clubs)}')['ok']:
            self.run(1)
            for _ in range(3):
                self.use_window()

    def photograph(self):
        """Looks for ghosts, where there are any."""
        if not self.do('tap ghostbutton/Button')['ok']:
            return
        self.run(1)
        for button in self.deeds('UI/Windows')[:1]:
            self.do('tap ' + json.dumps(button))
        self.do('wait loaded 60')
        self.run(1)
        self.look()
        here = [one for one in self.known.values() if one['location'] == 'ruins' and 'x' in one]
        for kinds in (GATES, GHOSTS):  # who wants to come near them has to clear the way first
            for one in [one for one in here if one['entityId'] in kinds][:self.dice.randrange(1, 3)]:
                self.do(f'console "look {one["x"]} {one["y"]}"')
                for _ in range(2):  # the first tap tells the price
                    self.run(1)
                    self.do(f'tap cell {one["x"]} {one["y"]}')
                self.run(self.dice.choice((3, 30, 95)))
                while self.do('tap text "Snap!"')['ok']:
                    self.run(self.dice.choice((1, 7)))
                if self.show('windows'):
                    self.use_window()
        self.do('console "location def"')
        self.do('wait loaded 60')
