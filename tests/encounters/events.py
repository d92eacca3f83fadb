"""What comes then. A new feature adds a line, written as a situation is. What names {it} comes only where the city has one building."""
from encounters.situations import BANK, Situation, offers

FIRE = 'console "fire"; run 1'
HELP = 'server neighbour marlow help {it}; run 1; tap text "Marlow"; run 1'
HOLD, SET = 'hold entity {it}; run 1', 'tap Buttons/Ok; run 2'
SPEED_UP = 'tap entity {it}; run 1; tap speedup/Skip; run 1'

EVENTS = {
    'nothing': Situation(),
    'tap': Situation('tap entity {it}; run 3'),
    'late tap': Situation('server delay 25; tap entity {it}; run 30'),
    'fire': Situation(FIRE),
    'fire, put out': Situation(FIRE + '; tap Fire/Button; run 2; tap entity {it}; run 8'),
    'fire, put out late': Situation(FIRE + '; tap Fire/Button; run 2; server delay 25; tap entity {it}; run 30'),
    'fire that burns down': Situation(FIRE + '; clock +601; run 3'),
    'help, accepted': Situation(HELP + '; tap text "Thank you"; run 5'),
    'help, accepted late': Situation(HELP + '; server delay 25; tap text "Thank you"; run 30'),
    'help, on offer': Situation(HELP),
    'skip': Situation(SPEED_UP + '; tap speedup/Skip; run 3'),
    'late skip': Situation(SPEED_UP + '; server delay 25; tap speedup/Skip; run 30'),
    'stored and back': Situation(f'{HOLD}; tap Buttons/Store; run 2; console "unstore {{kind}}"; run 1.5; {SET}'),
    'moved': Situation(f'{HOLD}; drag entity {{it}} cell 41 88; run 0.5; {SET}'),
    'moved off its road': Situation(f'{HOLD}; drag entity {{it}} cell 45 83; run 0.5; {SET}'),
    'statue': Situation(f'console "buy 1043"; run 1.5; tap cell 49 84; run 0.5; {SET}; ?tap BuyConfirmation/Content/Buy; run 1; tap entity {{it}}'),
    'level': Situation('console "exp 3100"; run 5'),
    'award': Situation('console "award 701 window"; run 3'),
    'gift': Situation('console "finishquest 3004"; run 5', quests={'open': [3004]}, **offers(801)),
    'offer ends': Situation('clock +90; run 3', promotionBooks={'all': {'806': {'state': 'started', 'vars': {'endTime': 90, 'stage': 0}}}}),
    'race ends': Situation('clock +95; run 4', raceBook={'awardTime': 90}),
    'visit': Situation('console "visit 2001"; run 1; wait loaded 60; run 3'),
    'journey': Situation('console "location valley"; run 1; wait loaded 60; run 3'),
    'invitation': Situation('console "link http://play.brimstead.example/get_friend/?id=quill"; run 4'),
    'payment, confirmed late': Situation('run 27'),
    'answer, late': Situation('run 27'),
    'a minute offline': Situation('server stop; run 60; server start; run 5'),
    'a second offline': Situation('server stop; run 0.5; server start; run 65'),  # what friends did meanwhile is asked for anew
    'ten minutes away': Situation('background; run 600; foreground; run 2'),
    'three hours away': Situation('background; run 10800; foreground; run 5'),
    'next day': Situation('background; run 90000; foreground; run 5'),
    'midnight': Situation('run 60'),
    'ten minutes asleep': Situation('clock +600; run 2'),
    'clock set back': Situation('wait idle 60; clock +3700; run 2; clock -3700; run 5'),
    'restart': Situation('restart; run 2'),
    'back, three times': Situation('back; run 0.2; back; run 0.2; back; run 1'),
    'once more': Situation('again; run 0.3; again; run 0.3; again; run 26'),
    'another screen': Situation('console "screen 600 900"; run 1; console "screen 2000 900"; run 1; console "screen 1600 900"; run 1'),
    'language': Situation('console "language German"; run 1; console "language English"; run 1'),
}
# What has begun before.
BEFORE = {'payment, confirmed late': BANK + '; tap text "$1.99"; run 1; server delay 25; tap text "Pay"; run 1; back; run 1'}
START = {'midnight': 'date "2024-06-01 23:59"'}
