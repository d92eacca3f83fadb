"""What one can do with a city and its windows, without a thought."""
import json


class City:
    def spot(self):
        return f'at {self.dice.randrange(5, 1595)} {self.dice.randrange(5, 895)}'

    def tap_entity(self):
        self.find_entity()

    def tap_several(self):
        for _ in range(self.dice.randrange(2, 7)):
            if self.find_entity() and self.dice.random() < 0.3:
                self.do(self.pilot.script[-1])

    def tap_anywhere(self):
        self.do('tap ' + self.spot())

    def tap_words(self):
        """The second of a list, for instance, whose buttons are all called the same."""
        words = self.show('texts')
        if words:
            self.do('tap text ' + json.dumps(self.dice.choice(words), ensure_ascii=False))

    def choose(self, buttons):
        """Mostly what it has pressed least so far."""
        if self.dice.random() < 0.7:
            least = min(self.pressed[one] for one in buttons)
            buttons = [one for one in buttons if self.pressed[one] == least]
        button = self.dice.choice(buttons)
        self.pressed[button] += 1
        return json.dumps(button)

    def press(self):
        buttons = self.controls('UI')
        if buttons:
            self.do('tap ' + self.choose(buttons))

    def press_what_is_new(self, before):
        """Many a button opens a small panel, which lies beside its window and closes at any other tap."""
        self.run(0.5)
        new = [one for one in self.controls('UI') if one not in before]
        if new:
            self.do('tap ' + self.choose(new))

    def use_window(self):
        for _ in range(self.dice.choice((1, 1, 2, 3, 5))):
            if self.answer_store():
                continue
            windows = self.show('windows')
            if not windows:
                return
            buttons = self.controls(windows[-1])
            deeds = self.deeds(windows[-1])
            step = self.dice.random()
            if buttons and step < 0.85:
                button = self.choose(deeds if deeds and self.dice.random() < 0.4 else buttons)
                before = self.controls('UI') if self.dice.random() < 0.4 else None
                for _ in range(self.dice.choice((1, 1, 1, 2, 3))):
                    self.do('tap ' + button)
                if before:
                    self.press_what_is_new(before)
            elif step < 0.93:
                self.tap_words()
            else:
                self.do('back')
            self.run(self.dice.choice((0.05, 0.3, 1)))

    def learn(self):
        """Mostly he does what a lesson asks for."""
        for _ in range(self.dice.randrange(1, 6)):
            self.answer_lesson(obeys=self.dice.random() < 0.8)

    def explore(self):
        """Opens something from the HUD and stays with it for a while."""
        doors = [one for one in self.controls('UI/Windows/HUD') if '/TopPanel/' not in one]
        if not doors or not self.do('tap ' + self.choose(doors))['ok']:
            return
        self.run(self.dice.choice((0.3, 1, 2)))
        for _ in range(self.dice.randrange(1, 5)):
            self.use_window()
        self.put_down()

    def shop(self):
        if not self.do('tap ShopButton')['ok']:
            return
        self.run(0.5)
        for part in ('/Pages/', '/Tabs/', '/View/', '/View/'):
            ways = [one for one in self.controls('ShopWindow') if part in one]
            if ways:
                self.do('tap ' + self.choose(ways))
                self.run(0.5)
        for _ in range(self.dice.randrange(1, 4)):
            self.put_down()

    def put_down(self):
        """Tries some places for what is in hand."""
        near = [one for one in self.known.values() if 'state' in one and 'x' in one and one['location'] == 'def']
        for _ in range(self.dice.randrange(1, 12)):
            if not near or not self.panel():
                return
            beside = self.dice.choice(near)
            self.do(f'tap cell {beside["x"] + self.dice.randrange(-8, 9)} {beside["y"] + self.dice.randrange(-8, 9)}')
            self.press_panel('Ok')

    def dress(self):
        """A house gets another look, where the player has one for it."""
        houses = [key for key, one in self.known.items() if one.get('state') and 'x' in one]
        for scene_id in self.dice.sample(houses, min(len(houses), 15)):
            self.do(f'console "look {self.known[scene_id]["x"]} {self.known[scene_id]["y"]}"')
            self.run(0.5)
            self.do(f'tap entity {scene_id}')
            self.run(1)
            if self.show('windows')[-1:] == ['ReskinWindow']:
                looks = self.show('texts')[-4:-1]  # the button's word is the last one
                self.do('tap text ' + json.dumps(self.dice.choice(looks)))
                self.run(0.5)
                self.do('tap ReskinWindow/Content/Choose')
                return self.run(1)
            self.leave_windows()

    def buy_land(self):
        for _ in range(4):
            x, y = (self.dice.randrange(least, most) for least, most in ((24, 84), (60, 112)))
            self.do(f'console "look {x} {y}"')
            self.do(f'tap cell {x} {y}')
            self.run(1)
            if self.do('tap ' + self.dice.choice(('Prices/Coins', 'Prices/Coins', 'Prices/Gems')))['ok']:
                break

    def carry(self):
        """Lifts something, moves it about, and sets it down or not."""
        scene_id = self.find_entity('hold')
        if not scene_id:
            return
        for _ in range(self.dice.randrange(1, 6)):
            step = self.dice.random()
            if step < 0.7:
                x, y = (self.known[scene_id].get(axis, 0) + self.dice.randrange(-7, 8) for axis in 'xy')
                self.do(f'drag entity {scene_id} cell {x} {y}')
            elif step < 0.85:
                self.press_panel('Rotate')
            else:
                self.do('tap ' + self.spot())
        end = self.dice.choices(('Ok', 'Cancel', 'back', 'other', 'button', 'nothing'), (8, 2, 1, 1, 1, 1))[0]
        if end in ('Ok', 'Cancel'):
            if not self.press_panel(end) and end == 'Ok':
                self.press_panel('Cancel')
        elif end == 'back':
            self.do('back')
        elif end == 'other':
            self.find_entity(self.dice.choice(('tap', 'hold')))
        elif end == 'button':
            self.press()

    def drag(self):
        self.do(f'drag {self.spot()} {self.spot()}')

    def zoom(self):
        self.do(f'zoom {self.dice.choice((0.1, 0.3, 0.5, 0.7, 1.4, 2, 3, 10))}')

    def go_back(self):
        self.do('back')

    def arrange(self):
        """The mode in which a tap lifts, with and without the houses in the way."""
        if not self.do('tap EditModeButton')['ok']:
            return
        self.run(self.dice.choice((0.1, 1)))
        for _ in range(self.dice.randrange(1, 6)):
            step = self.dice.random()
            if step < 0.2:
                self.do('tap BuildingMode/AlphaModeButton')
            elif step < 0.7:
                scene_id = self.find_entity()
                if scene_id and self.dice.random() < 0.7:
                    x, y = (self.known[scene_id].get(axis, 0) + self.dice.randrange(-7, 8) for axis in 'xy')
                    self.do(f'drag entity {scene_id} cell {x} {y}')
                self.press_panel(self.dice.choice(('Ok', 'Ok', 'Rotate', 'Cancel')))
            else:
                self.drag()
        if self.dice.random() < 0.7:
            self.do('tap BuildingMode/Done')
