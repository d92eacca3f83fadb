"""What the player is doing, or where he is. A new feature adds a line: the way there, and what the city needs for it.

A way is written as for the pilot, with "; " between the commands. One after "?" may fail.
"""
from encounters.cities import CENTRE, FIRE_STATION, STATUE, around, grown, written


class Situation:
    def __init__(self, way='', building=None, profile=None, **needs):
        self.way, self.building, self.profile, self.needs = way, building, profile, needs

    def city(self, profiles):
        return around(profiles, **self.building) if self.building else written(profiles, self.profile) if self.profile else grown(profiles)


def with_building(kind, way='', at=CENTRE, needs={}, **state):
    """One in some state; {it} is its scene id."""
    return Situation(way, dict(kind=kind, at=at, **state), **needs)


def offers(*ids):
    return {'promotionBooks': {'open': list(ids)}}


HOUSE, APARTMENTS, HOSPITAL, BOARD, SAWMILL, FLOWERS, WORKSHOP, CLUB, MAYOR, LAST_MAYOR, LIGHTHOUSE, MOTHER = 1, 8, 15, 19, 600, 57, 30, 54, 85, 99, 3006, 3014
MILL = dict(kind=SAWMILL, at=(48, 94))
NEXT_MILL = {
    'entities': [{'sceneId': 103, 'entityId': SAWMILL, 'x': 56, 'y': 94, 'dir': 'sw', 'location': 'def', 'stored': False}],
    'readyBuildings': {'103': {'sceneId': 103, 'entityId': SAWMILL, 'enabled': True}},
}
STARTED = 'tap entity {it}; wait window ProductionWindow; run 1; tap text "Start"; run 2'
FARM = 45
SHORE, EDGE = (18, 102), (102, 102)
READY, SOON = {'timeleft': -100}, {'timeleft': 120}
LOGS = {'productionId': 1}
REBUILD = 'tap entity {it}; wait window MayorWindow; run 1; tap text "Rebuild it"'
PARTY = 'tap entity {it}; wait window EventWindow; run 1; tap text "Start the party"; wait text "The band is playing"; run 1; back; run 1'
BUSY_LINE = 'server delay 25; console "exp 1"; run 3'  # the next calls wait for the answer
COAT = 'tap entity {it}; wait window ReskinWindow; run 1; tap text "Snow on the roof"; tap text "OK"; run 2'
LATE_COAT = COAT.replace('tap text "OK"; run 2', 'server delay 25; tap text "OK"; run 0.5')
COATS = {'skins': [{'id': 1, 'count': 2, 'isNew': True}, {'id': 3, 'count': 1}], 'quests': {'complete': [3080, 3081, 3082, 3083]}}
ROAD = 5  # beside it
ROW = f'hold entity {ROAD}; run 1; tap Buttons/StoreRow; run 1; drag entity {ROAD} entity {ROAD + 2}; run 1'
BONFIRE = 'tap WarehouseButton; wait window WarehouseWindow; run 1; tap text "Take one out"; run 1.5; tap Buttons/Ok; run 2'
FUEL = {'inventory': {'10901': 0, '10903': 1}}
FENCES = {'entities': [{'sceneId': 300 + i, 'entityId': 1003, 'x': 0, 'y': 0, 'dir': 'se', 'location': 'def', 'stored': True} for i in range(3)]}
LONG_FENCE = 'console "unstore 1003"; run 1.5; tap place/Buttons/Ok; run 1; drag at 800 420 at 1060 550; run 1'
MADE = 'tap entity {it}; wait window CraftWindow; run 1; tap text "Make"; run 3; back; run 130'
NEEDS = 'tap entity {it}; wait window BuildWithResourcesWindow; run 1'
LOCKED = 'tap entity {it}; wait window UnlockMapObjectWindow; run 1'
# After three days it has half a minute left, and the house has caught fire.
GOES_OUT = 'wait idle 60; clock +259160; run 1; tap Fire/Button; run 2; tap entity {it}; run 8'

BUILDINGS = {
    'site': with_building(HOUSE, site={'currentBuildStep': 1}),
    'site that takes time': with_building(APARTMENTS, site={'currentBuildStep': 4, 'buildTimeStep': 90}),
    'site that pauses': with_building(HOSPITAL, site={'currentBuildStep': 2, 'cdTimeStep': 90}),
    'site that waits for a story': with_building(LIGHTHOUSE, at=SHORE, site={'currentBuildStep': 2}, needs={'quests': {'open': [3053]}}),
    'builds on after the story': with_building(LIGHTHOUSE, 'console "finishquest 3052"; run 3; server delay 25; tap text "Build"; run 0.5', at=SHORE, site={'currentBuildStep': 0}, needs={'quests': {'open': [3052]}}),
    'monster\'s mother, awake': with_building(MOTHER, 'console "look 102 102"; run 1', at=EDGE, site={'currentBuildStep': 3}, needs={'quests': {'open': [1448]}}),
    'builds': with_building(HOUSE, 'tap entity {it}', site={'currentBuildStep': 2}),
    'reads what a site needs': with_building(APARTMENTS, NEEDS, site={'currentBuildStep': 3}),
    'buys what a site needs': with_building(APARTMENTS, f'{NEEDS}; server delay 25; tap BuyAll; run 1; tap BuyConfirmation/Content/Buy; run 0.5', site={'currentBuildStep': 3}, needs={'inventory': {'102': 1}}),
    'reads why a house is locked': with_building(LAST_MAYOR, LOCKED, site={'currentBuildStep': 0}, needs={'player': {'level': 10}}),
    'unlocks a house': with_building(LAST_MAYOR, f'{LOCKED}; server delay 25; tap text "Unlock"; run 1; tap BuyConfirmation/Content/Buy; run 0.5', site={'currentBuildStep': 0}, needs={'player': {'level': 10}}),
    'last storey, with a sticker': with_building(BOARD, 'tap entity {it}', site={'currentBuildStep': 1}, needs={'quests': {'open': [3017]}}),
    'house, ready': with_building(HOUSE, ready=READY),
    'house, waiting': with_building(HOUSE, ready=SOON),
    'house, waiting for long': with_building(HOUSE, ready={'timeleft': 3000}),
    'house beside a statue': with_building(HOUSE, ready=SOON, has_statue=True),
    'holds a statue beside a house': with_building(HOUSE, f'hold entity {STATUE}; run 1', ready=READY, has_statue=True),
    'stores a statue beside a house': with_building(HOUSE, f'server delay 25; hold entity {STATUE}; run 1; tap Buttons/Store; run 0.5', ready=READY, has_statue=True),
    'house without a road': with_building(HOUSE, ready=READY, at=(45, 84)),
    'collects': with_building(HOUSE, 'tap entity {it}', ready=READY),
    'asks how long it takes': with_building(HOUSE, 'tap entity {it}; run 1', ready=SOON),
    'holds a house': with_building(HOUSE, 'hold entity {it}; run 1', ready=SOON),
    'new coat': with_building(HOUSE, COAT, ready=SOON, needs=COATS),
    'puts on a coat': with_building(HOUSE, LATE_COAT, ready=SOON, needs=COATS),
    'chooses a row of roads': with_building(HOUSE, ROW, ready=SOON),
    'stores a row of roads': with_building(HOUSE, f'{ROW}; server delay 25; tap Buttons/Store; run 0.5', ready=SOON),
    'bonfire that goes out': with_building(HOUSE, f'{BONFIRE}; {GOES_OUT}', ready=SOON, needs=FUEL),
    'holds a bonfire that goes out': with_building(HOUSE, f'{BONFIRE}; {GOES_OUT}; hold entity {FIRE_STATION + 1}; run 1', ready=SOON, needs=FUEL),
    'sawmill, idle': with_building(**MILL),
    'sawmill at work': with_building(**MILL, production=LOGS | SOON),
    'sawmill, ready': with_building(**MILL, production=LOGS | READY),
    'sawmill\'s window': with_building(**MILL, way='tap entity {it}; wait window ProductionWindow; run 1'),
    'starts the sawmill': with_building(**MILL, way='tap entity {it}; wait window ProductionWindow; run 1; tap text "Start"'),
    'could start the next sawmill': with_building(**MILL, way=STARTED, needs=NEXT_MILL),
    'starts the next sawmill': with_building(**MILL, way=f'{STARTED}; server delay 25; tap feedingtooltip; run 0.5', needs=NEXT_MILL),
    'farm in hand, its crop growing': with_building(FARM, 'hold entity {it}; run 1', production=LOGS | SOON),
    'reads what a shop costs': with_building(FLOWERS, 'tap entity {it}; run 1'),
    'fills a shop': with_building(FLOWERS, 'tap entity {it}; run 1; server delay 25; tap entity {it}; run 0.5'),
    'shop at work': with_building(FLOWERS, production=LOGS | SOON),
    'shop, ready': with_building(FLOWERS, production=LOGS | READY),
    'workshop at work': with_building(WORKSHOP, 'tap entity {it}; wait window CraftWindow; run 1; tap text "Make"; run 3; back; run 1'),
    'workshop, ready': with_building(WORKSHOP, MADE),
    'empties the workshop': with_building(WORKSHOP, MADE + '; server delay 25; tap at 514 792; run 0.5'),
    'fence longer than the stored one': with_building(HOUSE, LONG_FENCE, ready=SOON, needs=FENCES),
    'buys the rest of a fence': with_building(HOUSE, LONG_FENCE + '; tap place/Buttons/Ok; run 1; server delay 25; tap BuyUpWindow/Content/Buy; run 0.5', ready=SOON, needs=FENCES),
    'party': with_building(CLUB, PARTY),
    'party, begun on a busy line': with_building(CLUB, f'{BUSY_LINE}; {PARTY}; run 25'),
    'mayor\'s house': with_building(MAYOR, ready=SOON),
    'mayor\'s house, rebuilt': with_building(MAYOR, REBUILD + '; run 4', ready=SOON),
    'mayor\'s window': with_building(MAYOR, 'tap entity {it}; wait window MayorWindow; run 1', ready=SOON),
}


def tapped(cell, scene_id, taps=1):
    return f'console "look {cell}"; run 1' + f'; tap entity {scene_id}; run 1' * taps


NEWS = {'newsBook': {'read': [], 'awarded': []}}
BANK = 'tap TopPanel/Cash; run 1'
ENERGY = 'tap TopPanel/Energy; run 1'
CARDS = 'tap luckycardsbutton/Button; run 1'
WHEEL = tapped('62 92', 34) + '; ?tap text "Next"; run 1; ?tap text "Next"; run 1; ?tap text "Got it"; run 1'
TREES = 'console "buy 1"; run 1.5; console "look 68 104"; run 1; tap cell 69 104; run 0.5; tap Buttons/Ok; run 1'
FENCE = 'console "buy 1003"; run 1.5; tap place/Buttons/Ok; run 1'
LAND = 'console "look 66 112"; run 1; tap cell 66 112; run 1'
TREE = tapped('69 101', 216)
PLAN = 'tap EditModeButton; run 1; tap AlphaModeButton; run 1'

PLACES = {
    'city': Situation(),
    'greeting': Situation(**NEWS),
    'scene': Situation(**offers(812)),
    'friends who talk': Situation('console "finishquest 3045"; run 2; tap text "Thank you!"; wait window CutScene; run 1', quests={'open': [3045]}),
    'sale of land': Situation('run 1', **offers(804)),
    'tea, not ready': Situation('run 1; tap ComeBackWindow/Close; run 1', **offers(802)),
    'energy': Situation(ENERGY),
    'bank': Situation(BANK),
    'store': Situation(BANK + '; tap text "$1.99"; run 1'),
    'question about gems': Situation(ENERGY + '; tap EnergyWindow/Content/Offers/Buy; run 1'),
    'question whether to leave': Situation('back; run 1'),
    'question whether he likes it': Situation('console "rate"; run 1'),
    'shop': Situation('tap ShopButton; run 1'),
    'journal': Situation('tap QuestButton; run 1'),
    'friends': Situation('tap FriendsButtonLayout/animation/Button; run 1'),
    'world map': Situation('tap MapWindowButton; run 1'),
    'settings': Situation('tap LeftPanel/Setting; run 1'),
    'two cities': Situation('console "account old brimstead"; tap LeftPanel/Setting; run 8; tap Facebook/SignIn; wait window ProfileWindow; run 1'),
    'writes a letter for help': Situation('tap LeftPanel/Setting; run 1; tap text "Help"; run 1; tap Sheet/Letter; run 0.5; type "Where is the duck?"; run 0.2'),
    'lesson': Situation('tap StickerbookButton; run 1'),
    'shown a house': Situation('tap QuestButton; run 1; tap text "Show me"; run 3', quests={'open': [3032]}),
    'album': Situation('tap StickerbookButton; run 1' + '; ?tap Skips/Step; run 1' * 3),
    'writes his name': Situation('tap StickerbookButton; run 1; tap Skips/Step; run 1; tap CityInfo/Name; run 0.5; type "Zelda"; run 0.2'),
    'warehouse': Situation('tap WarehouseButton; run 1'),
    'sea orders': Situation('tap seaOrderBoardButtonLayout/Button; run 1'),
    'bingo': Situation('tap defaultbingobutton/Button; run 1'),
    'race': Situation('drag at 1527 600 at 1527 250; run 1; tap PromotionLayout/racebutton/Button; run 1'),  # it is the first of many
    'wheel': Situation(WHEEL),
    'workshop': Situation(tapped('56 72', 21)),
    'club': Situation(tapped('66 72', 27)),
    'card': Situation(CARDS + '; tap text "Take a card"; run 1; tap Slots/1; run 0.5', **offers(810)),
    'ship\'s offers': Situation('tap shipbutton/Button; run 1', **offers(811)),
    'hamper': Situation('tap hamperbutton/Button; run 1', **offers(806)),
    'first payment': Situation('tap firstpaymentbutton/Button; run 1', **offers(815)),
    'cheaper gems': Situation('tap cashsalebutton/Button; run 1', player={'cash': 10}, promotionBooks={'open': [818], 'all': {'817': {'state': 'finished'}}}),
    'chooses a tree': Situation(TREE),
    'house in hand': Situation('console "buy 1"; run 1'),
    'trees in the way': Situation(TREES),
    'lays a fence': Situation(FENCE),
    'price of land': Situation(LAND),
    'shop, with thanks waiting behind it': Situation('tap ShopButton; run 1; console "doublewindow"; run 1'),
    'arranges': Situation('tap EditModeButton; run 1'),
    'plan': Situation(PLAN),
    'at a friend\'s': Situation('console "visit 2003"; wait loaded; run 1'),
    'valley': Situation('console "location valley"; wait loaded; run 1'),
    'expedition': Situation('console "location UFO01"; wait loaded; run 1'),
    'ghost hunt': Situation('tap ghostbutton/Button; run 1; tap text "Travel there"; wait loaded; run 1', **offers(814)),
    'on a journey': Situation('console "location valley"; run 0.3'),
    'on a journey, waits for the land': Situation('server mirror 1 stall; console "location valley"; run 1'),
    'award': Situation('console "award 701 window"; run 2'),
    'new level': Situation('console "exp 3100"; run 3'),
    'thanks': Situation('?console "startquest 3052"; run 1; console "finishquest 3052"; run 3'),
    'thanks that bring energy': Situation('?console "startquest 3008"; run 1; console "finishquest 3008"; run 3', quests={'open': [3008]},
                                          player={'energies': {'basic': {'energy': 30, 'recoveryTime': 30}}}),
    'story that came too late': Situation('console "startquest 3028"; run 1; clock +901; run 1; tap QuestButton; run 1', quests={'open': [3028]}),
    'daily bonus': Situation('clock +86400; restart; run 2'),
    'fifth daily bonus': Situation('clock +86400; restart; run 2', inventory={'10179': 1, '10180': 1, '10181': 1},
                                   dailyRollAuto={'rollDay': 4, 'taken': True}),
    'coins fly': Situation(tapped('40 84', 13) + '; tap entity 11; run 0.7'),
}


def late(place, deed):
    """Its answer takes 25 seconds."""
    known = PLACES[place]
    return Situation(f'{known.way}; server delay 25; {deed}; run 0.5'.removeprefix('; '), profile=known.profile, **known.needs)


PLACES |= {
    'pays for energy': late('question about gems', 'tap BuyConfirmation/Content/Buy'),
    'takes the bonus': late('daily bonus', 'tap text "Take it"'),
    'takes the casino': late('fifth daily bonus', 'tap text "Chip"; run 0.5; tap text "Take the casino"'),
    'turns the wheel': late('wheel', 'tap text "Turn it!"'),
    'watches a film at the wheel': late('wheel', 'tap text "A film for a present"'),
    'takes a card': Situation(CARDS + '; server delay 25; tap text "Take a card"; run 0.5', **offers(810)),
    'opens the race\'s box': Situation('clock +31; run 5; server delay 25; tap Content/Get; run 0.5', raceBook={'awardTime': 30}),
    'takes a parcel': Situation('run 1; server delay 25; tap text "Thank you!"; run 0.5', **offers(801)),
    'takes a part of the clock': Situation('run 1; server delay 25; tap text "Thank you!"; run 0.5', **offers(807)),
    'connects an account': Situation('run 1; server delay 25; tap text "Connect"; run 0.5', **offers(805)),
    'goes on after a level': late('new level', 'tap text "Thank you!"'),
    'takes the news\' gift': Situation('run 1; server delay 25; tap text "Take it"; run 0.5', **NEWS),
    'tells a story once more': late('story that came too late', 'tap Failed/Restart'),
    'changes the language': Situation('tap LeftPanel/Setting; run 1; tap Language/Button; run 1; server mirror 1 stall; tap text "Deutsch"; run 0.5'),
    'keeps this city': late('two cities', 'tap Left/Choose; run 1; tap text "Yes"'),
    'moves to the other city': late('two cities', 'tap Right/Choose; run 1; tap text "Yes"'),
    'makes something': late('workshop', 'tap text "Make"'),
    'clears tree after tree': late('chooses a tree', 'tap entity 216; run 0.3; tap entity 213; run 0.3; tap entity 213'),
    'places a house': late('house in hand', 'tap Buttons/Ok'),
    'clears trees for a house': late('trees in the way', 'tap RemoveObstaclesWindow/Content/Remove'),
    'builds a fence': late('lays a fence', 'tap place/Buttons/Ok'),
    'starts a party': late('club', 'tap text "Start the party"'),
    'buys gems': late('store', 'tap text "Pay"'),
    'hands over': late('thanks', 'tap text "Thank you!"'),
    'sets out': late('city', 'console "location valley"'),
    'sets out for a friend': late('city', 'console "visit 2003"'),
    'watches a film': Situation(ENERGY + '; server delay 25; tap text "Watch a film"; run 0.5', player={'energies': {'basic': {'energy': 3}}}),
}
BINGO = 'run 2; tap defaultbingobutton/Button; wait window BingoWindow; run 1; tap ChooseBingoTables/Center; run 6; ?tap Skips/Tutorial; run 1'
FAIR = 'run 2; tap PromotionLayout/{}button/Button; run 2; ?tap CutSceneWindow/Go; run 1' + '; ?tap NextButton; run 1.5' * 2 + '; ?tap Board/Next; run 0.5' * 4 + '; ?tap Board/Complete; run 1'
SHIP = 'run 2; tap PromotionLayout/shipbutton/Button; run 2; tap Board/Content/Go; run 1; tap NextButton; run 2; tap NextButton; run 2.5' \
    + '; tap Board/Next; run 0.5' * 3 + '; tap Board/Complete; run 1; back; run 1'
CREW = {'inventory': {'102': 2, '131': 5, '132': 5}}  # bricks for an order, rope and canvas for the crane
FOG = 'run 2; tap fogbutton/Button; wait window QuestChainWindow; run 1'

PLACES |= {
    'terms of use': Situation('run 1', profile='terms'),
    'bingo card': Situation(BINGO, profile='bingo'),
    'market week': Situation(FAIR.format('market'), profile='market'),
    'lantern night': Situation(FAIR.format('lanterns'), profile='lanterns'),
    'ship\'s board': Situation(SHIP + '; tap orderboardButtonLayout/Place; run 2', profile='ship', **CREW),
    'harbour crane': Situation(SHIP + '; tap craftButtonLayout/Place; run 2', profile='ship', **CREW),
    'stall': Situation('run 1; tap stallbutton/Button; wait window StallWindow; run 1; ?tap Skips/Tutorial; run 1', profile='stall'),
    'chain of quests': Situation(FOG, profile='fog'),
    'mailbox': Situation('run 1; console "ask 105"; wait window RequestHelpWindow; run 1; tap text "Ask friends (4)"; wait idle; clock +95; run 3; server neighbour marlow ask 106; run 1; tap FriendsButtonLayout/animation/Button; run 1; tap SocialWindow/Content/Tabs/Mail; run 1', profile='neighbours'),
    'captain\'s board': Situation('run 2; tap seaOrderBoardButtonLayout/Button; wait window SeaOrderboardWindow; run 4', profile='level12'),
    'stickers': Situation('run 2; tap entity 103; run 11; tap StickerbookButton; wait window StickerbookWindow; run 1', profile='stickers'),
}
PLACES |= {
    'picks a bingo card': Situation('run 2; tap defaultbingobutton/Button; wait window BingoWindow; run 1; server delay 25; tap ChooseBingoTables/Center; run 0.5', profile='bingo'),
    'accepts the terms': late('terms of use', 'tap Content/Accept'),
    'hands over for the bingo': late('bingo card', 'tap text "Hand over"'),
    'opens the bingo\'s chest': late('bingo card', 'console "bingo"; tap BingoWindow/Close; run 1; tap defaultbingobutton/Button; run 2; tap text "Open it"'),
    'skips for the bingo': late('bingo card', 'tap ProcessContainer/SkipButton; run 1; tap exerciseboostertooltip/Booster'),
    'helps a citizen': late('market week', 'tap text "Listen"; run 1.5; tap text "Hand over"'),
    'calls the next citizen': late('market week', 'tap text "Listen"; run 1.5; tap Panel/Remove; run 1; tap text "Say no"; run 2; tap CooldownLayout/speedUpButton; run 1; tap text "Pay"'),
    'passes a citizen by': late('market week', 'tap text "Listen"; run 1.5; tap Panel/Remove; run 1; tap text "Say no"'),
    'brings something to the ship': late('ship\'s board', 'tap text "Hand over"'),
    'buys the rest for the ship': late('ship\'s board', 'tap text "Buy the rest"; run 1; tap text "Pay"'),
    'packs a crate': late('harbour crane', 'tap text "Make"'),
    'brings a candle': late('lantern night', 'tap text "Hand over"'),
    'buys at the stall': late('stall', 'tap items/Entity/button'),
    'opens the stall\'s chest': late('stall', 'tap items/Chest/button'),
    'begins a chain': late('chain of quests', 'tap text "Start"'),
    'takes letters': late('mailbox', 'tap text "Take all"'),
    'sends a gift': late('mailbox', 'tap text "Send one"'),
    'sends a ship': late('captain\'s board', 'tap text "Send the ship"'),
    'pastes a sticker': late('stickers', 'tap text "Stick it in!"'),
    'scratches the last field': Situation(CARDS + '; tap text "Take a card"; run 2; tap Slots/1; tap Slots/2; tap Slots/3; tap Slots/4; tap Slots/5; server delay 25; tap Slots/6; run 0.5', **offers(810)),
    'buys from the ship': late('ship\'s offers', 'tap text "20"; run 1; tap BuyConfirmation/Content/Buy'),
    'buys a hamper': late('hamper', 'tap HamperWindow/Content/Buy; run 1; tap text "Pay"'),
    'buys cheaper gems': late('cheaper gems', 'tap text "$4.99"; run 1; tap text "Pay"'),
    'pays for the first time': late('first payment', 'tap FirstPaymentWindow/Content/Buy; run 1; tap text "Pay"'),
    'buys land': late('price of land', 'tap Prices/Coins'),
    'helps a friend': Situation('console "visit 2001"; wait loaded; run 1; server delay 25; console "assist 3"; run 0.5'),
    'crosses out a friend': late('friends', 'tap text "My friends"; run 1; tap Marlow/Remove; run 1; tap text "Yes"'),
    'says yes to a friend': Situation('run 1; server neighbour mo_and_bo befriend; run 2; tap FriendsButtonLayout/animation/Button; run 1; tap text "Find friends"; run 1; server delay 25; tap text "Accept"; run 0.5', profile='neighbours'),
    'wakes a friend': Situation('run 1; tap FriendsButtonLayout/animation/Button; wait window SocialWindow; run 1; tap text "Wake up"; run 1; server delay 25; tap Content/Call; run 0.5', profile='neighbours'),
    'asks a stranger on a visit': Situation('console "visit 2008"; wait loaded; run 1; server delay 25; tap text "Let\'s be friends"; run 0.5', profile='neighbours'),
    'clears the way': Situation('console "location UFO01"; wait loaded; run 2; console "look 10 22"; run 1; tap cell 10 22; run 1; server delay 25; tap cell 10 22; run 0.5',
                                player={'energies': {'expedition': {'energy': 5, 'recoveryTime': 60}}}),  # room for what ten minutes bring
}

SITUATIONS = BUILDINGS | PLACES
# Where the player doesn't leave what greets him at first.
GREETED = {'greeting', 'scene', 'sale of land', 'tea, not ready', 'terms of use', 'accepts the terms', 'takes a parcel', 'takes a part of the clock',
           'connects an account', 'takes the news\' gift'}
