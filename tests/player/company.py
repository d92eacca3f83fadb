"""What he does beside building: friends, letters, games and presents. Nothing of it takes energy."""
from player.shop import THINGS

NEIGHBOURS = 'Marlow', 'Juno', 'Mo and Bo', 'Otto', 'Okoro', 'Professor Quill', 'Tilda'
DAY = 86400


class Company:
    def thank(self):
        """Friends have helped on some buildings."""
        return self.tap('text "has helped here"', 1) and self.tap('text "Thank you!"')

    def see_offers(self):
        """The buttons at the side that have something new."""
        for layout in self.show('objects PromotionLayout'):
            for button in layout.get('children', []):
                path = f'PromotionLayout/{button["name"]}'
                if not self.sees(f'{path}/promotionstatushelper/News') or not self.is_time_for(path, 600): continue
                had = self.show('balances')
                if self.tap(f'{path}/Button') and self.answer() and self.show('balances') != had:
                    self.note(f'gets something from {button["name"]}')
                    return True
        return False

    def read_letters(self):
        if not self.sees('FriendsButtonLayout/News') or not self.is_time_for('letters', 300): return False
        self.tap('FriendsButtonLayout/animation/Button')
        while self.tap('text "Accept"'): self.note('has a new friend')
        self.tap('text "Mail"')
        had = self.show('balances')
        for what in 'Take all', 'Help all': self.tap(f'text "{what}"')
        self.answer()
        self.note('reads his letters')
        return self.show('balances') != had

    def visit_friend(self):
        """Five helping hands for each, once a day."""
        if not self.is_time_for('visits', 60) or not self.tap('FriendsButtonLayout/animation/Button'): return False
        self.tap('text "My friends"')
        friend = next((name for name in NEIGHBOURS if self.later.get(name, 0) < self.clock() and self.tap(f'"{name}/Visit"')), None)
        if not friend: return self.answer() and False
        self.is_time_for(friend, DAY * 2 / 3)
        self.do('wait loaded')
        helps = 0
        for one in self.show('entities'):
            thing = THINGS.get(one['entityId'])
            if helps == 5 or not thing or thing.isWild or thing.isDecor or 'state' not in one: continue
            self.answer()
            helps += self.tap(f'entity {one["sceneId"]}')
        self.go_home()
        self.note(f'helps {friend} {helps} times')
        return True

    def go_home(self):
        for _ in range(10):
            self.answer()
            if self.tap('HomeButton'): return self.do('wait loaded')
            self.do('run 1')

    def make_friends(self):
        """He asks those whom the window recommends."""
        if not self.is_time_for('making friends', DAY) or not self.tap('FriendsButtonLayout/animation/Button'): return False
        self.tap('text "Find friends"')
        asked = self.tap('text "Make friends"')
        return self.answer() and asked

    def turn_the_wheel(self):
        return self.visit(lambda one: one.get('state') == 'Coupon') if self.is_time_for('wheel', DAY / 2) else False

    def find_energy(self):
        """A film, then a battery."""
        if self.purse['energy'] > 2 or not self.is_time_for('energy', 30): return False
        self.tap('TopPanel/Energy')
        found = self.tap('text "Watch a film"', 4) or self.tap('text "From my things"') and self.tap('text "Use"')
        self.answer()
        if found: self.note('finds some energy')
        return found

    def pastime(self):
        return (self.thank() or self.see_offers() or self.read_letters() or self.turn_the_wheel() or self.visit_friend())
