"""The cities in which it happens."""
import json

IT, FIRE_STATION, STATUE = 101, 200, 220  # scene ids
CENTRE = 45, 88                           # beside the road

# Energy comes slowly, and nothing greets the player.
GROWN = {
    'testGroups': [4],
    'player': {'cash': 300, 'energies': {'basic': {'energy': 40, 'recoveryTime': 3600}, 'expedition': {'energy': 15, 'recoveryTime': 3600}}},
    'inventory': {'10701': 1, '170': 1},
    'newsBook': {'hasBegun': True, 'read': list(range(1, 30)), 'awarded': [6]},
    'raceBook': {'number': 1, 'raceBegin': -80000, 'awardTime': 500000, 'expire': 600000, 'experienceBefore': 3075},
    'friendship': {'neighbours': {'2003': {'relation': 'friend'}, '2004': {'relation': 'friend'}, '2008': {'relation': 'stranger'}}},
    'quests': {'open': [3107, 3108, 3052]},
}


def merge(into, more):
    for key, value in more.items():
        old = into.get(key)
        if isinstance(value, dict) and isinstance(old, dict):
            merge(old, value)
        elif value and isinstance(value, list) and isinstance(old, list):
            into[key] = old + [one for one in value if one not in old]
        else:
            into[key] = json.loads(json.dumps(value))
    return into


def written(profiles, name):
    with open(f'{profiles}/{name}.json') as file:
        return json.load(file)


def grown(profiles):
    with open(f'{profiles}/level18.json') as file:
        city = json.load(file)
    del city['promotionBooks']
    return merge(city, GROWN)


def around(profiles, kind, at=CENTRE, ready={}, site=None, production=None, has_statue=False):
    """Roads, a fire station, and one building alone, so that a fire and a friend find it."""
    with open(f'{profiles}/neighbours.json') as file:
        city = json.load(file)
    city['player'].update(money=50000, cash=100, material=2000, experienceOnLevel=0, energies={'basic': {'energy': 40, 'recoveryTime': 30}})
    city['inventory'] = {'10107': 12, '10901': 2} | {str(item): 9 for item in (101, 102, 103, 104, 105, 106, 107, 108, 111, 112)}
    stands = lambda scene_id, kind, x, y: {'sceneId': scene_id, 'entityId': kind, 'x': x, 'y': y, 'dir': 'sw', 'location': 'def', 'stored': False}
    roads = [one for one in city['entities'] if one['entityId'] in (1001, 1002, 1003)]
    city['entities'] = roads + [stands(IT, kind, *at), stands(FIRE_STATION, 14, 58, 88)] + [stands(STATUE, 1043, 49, 88)] * has_statue
    is_ready = {'enabled': True}
    city['readyBuildings'] = {str(FIRE_STATION): {'sceneId': FIRE_STATION, 'entityId': 14} | is_ready}
    it = {'sceneId': IT, 'entityId': kind}
    if site is None:
        city['readyBuildings'][str(IT)] = it | is_ready | ready
    city['notReadyBuildings'] = {} if site is None else {str(IT): it | site}
    city['productions'] = {str(IT): production} if production else {}
    return city
