"""What he does beside building: friends, letters, games and presents. Nothing of it takes energy."""
from player.shop import THINGS

CITIZENS = 'marketbutton', 'shipbutton'
FACES = 628, 870, 1112  # of the three who ask for something
NEIGHBOURS = 'Marlow', 'Juno', 'Mo and Bo', 'Otto', 'Okoro', 'Professor Quill', 'Tilda'
DAY = 86400


class Company:
    def thank(self):
        """Friends have helped on some buildings."""
        return self.tap('text "Help from"', 1) and self.tap('text "Thank you!"')

    def open_offer(self, name):
        """The list at the side shows four of them. What leads to another place stands apart."""
        if self.tap(f'expeditionButtonLayout/{name}/Button'): return True
        if not self.sees(f'PromotionLayout/{name}'): return False
        for way in '', 'drag at 1530 620 at 1530 260', 'drag at 1530 620 at 1530 260', 'drag at 1530 260 at 1530 620':
            if way and self.do(way): self.do('run 1')
            if self.tap(f'PromotionLayout/{name}/Button'): return True
        return False

    def see_offers(self):
        """The buttons at the side that have something new."""
        for layout in self.show('objects PromotionLayout') + self.show('objects expeditionButtonLayout'):
            for button in layout.get('children', []):
                path = f'{layout["name"]}/{button["name"]}'
                isOffer = any(part['name'].endswith('statushelper') for part in button['children'])
                if not isOffer or not self.is_time_for(path, 600): continue
                had = self.show('balances')
                if self.open_offer(button['name']) and self.answer() and self.show('balances') != had:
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
            if not thing or thing.isWild or thing.isDecor or 'state' not in one: continue
            self.answer()
            if 'You can help' not in self.show('texts'): break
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

    def paste_stickers(self):
        """Into the album, and takes what full pages bring."""
        if not self.sees('StickerbookButton/News') or not self.is_time_for('album', 600) or not self.tap('StickerbookButton'): return False
        pasted = 0
        while pasted < 9 and self.tap('text "Stick it in!"', 3): pasted += 1
        for award in 'Collection/Award', 'Stage/Award': self.tap(award) and self.tap('StickerbookAwardWindow/Content/Get')
        self.answer()
        self.note(f'pastes {pasted} stickers')
        return pasted > 0

    def turn_the_wheel(self):
        return self.is_time_for('wheel', DAY / 2) and self.visit(lambda one: one.get('state') == 'Coupon')

    def help_citizens(self):
        """Three at the market and three at the quay ask for what he may have."""
        button = next((one for one in CITIZENS if self.sees(f'PromotionLayout/{one}') and self.is_time_for(one, 900)), None)
        if not button or not self.open_offer(button): return False
        while any(self.tap(way) for way in ('Board/Next', 'Board/Complete', 'NextButton', 'text "Take it"')): pass
        helped = 0
        for face in FACES:
            self.tap(f'at {face} 178')
            if self.tap('text "Hand over"'): helped += 1
            elif self.sees('QuestWindow'): self.tap('QuestWindow/Close', 1)
            while self.tap('NextButton') or self.tap('text "Take it"'): pass
        self.answer()
        self.note(f'helps {helped} behind the {button}')
        return helped > 0

    def send_ships(self):
        if not self.is_time_for('orders', 600) or not self.tap('seaOrderBoardButtonLayout/Button'): return False
        sent = 0
        for mark in range(1, 7):
            if not self.tap(f'mapMarksLayout/{mark}', 1): continue
            if self.tap('text "Send the ship"', 5): sent += 1
            elif self.tap('orderItem/activeState/dropButton', 1): self.tap('text "Send it back"')  # the next one may ask for what he has
        self.answer()
        self.note(f'sends {sent} ships')
        return sent > 0

    def scratch(self):
        """The lucky cards that cost nothing."""
        if not self.is_time_for('cards', DAY / 3) or not self.open_offer('luckycardsbutton'): return False
        cards = 0
        while cards < 5 and 'Free' in self.show('texts') and self.tap('text "Take a card"'):
            if not self.sees('Slots/1'): break
            for slot in range(1, 7): self.tap(f'Slots/{slot}', 1)
            self.tap('text "Take it all"', 3)
            self.tap('placerotate/Buttons/Ok', 3)
            cards += 1
        self.answer()
        self.note(f'scratches {cards} cards')
        return cards > 0

    def light_lanterns(self):
        if not self.is_time_for('lanterns', 900) or not self.open_offer('lanternsbutton'): return False
        done = 0
        while done < 20 and any(self.tap(way, 3) for way in ('CutSceneWindow/Go', 'Board/Next', 'text "Hand over"', 'text "Take it"')): done += 1
        self.answer()
        self.note(f'brings candles, with {done} taps')
        return done > 0

    def play_bingo(self):
        if not self.is_time_for('bingo', 600) or not self.tap('defaultbingobutton/Button'): return False
        self.tap('ChooseBingoTables/Center', 6)
        balls = 0
        while self.tap('text "Hand over"', 4): balls += 1
        if self.tap('text "Open it"') and self.tap('text "Take it"', 5): self.note('has a bingo')
        self.answer()
        self.note(f'crosses out {balls} numbers')
        return balls > 0

    def find_energy(self):
        """A film, then a battery."""
        if self.purse['energy'] > 2 or not self.is_time_for('energy', 30): return False
        self.tap('TopPanel/Energy')
        found = self.tap('text "Watch a film"', 4) or self.tap('text "From my things"') and self.tap('text "Use"')
        self.answer()
        if found: self.note('finds some energy')
        return found

    def pastime(self):
        return (self.thank() or self.see_offers() or self.read_letters() or self.settle() or self.travel() or self.turn_the_wheel() or self.paste_stickers()
                or self.send_ships() or self.help_citizens() or self.scratch() or self.light_lanterns() or self.play_bingo() or self.visit_friend())
