"""The shortest script that still shows a fault."""
import concurrent.futures, sys

from judge.judge import Judge


def shows(root, binary, script, fault):
    judge = Judge(root, binary)
    judge.replay(script)
    judge.pilot.close()
    return fault in judge.faults


def shrink(root, binary, script, fault, jobs):
    """Leaves out ever smaller parts as long as the fault still shows."""
    start, rest = script[0], script[1:]
    with concurrent.futures.ThreadPoolExecutor(jobs) as pool:
        parts = 2
        while rest:
            size = -(-len(rest) // parts)
            tries = [rest[:at] + rest[at + size:] for at in range(0, len(rest), size)]
            found = None
            for at in range(0, len(tries), jobs):
                group = tries[at:at + jobs]
                results = list(pool.map(lambda one: shows(root, binary, [start] + one, fault), group))
                if True in results:
                    found = group[results.index(True)]
                    break
            if found is not None:
                rest, parts = found, max(parts - 1, 2)
                print(len(rest), 'left', '; '.join(rest) if len(rest) < 20 else '', file=sys.stderr, flush=True)
            elif size == 1:
                break
            else:
                parts = min(parts * 2, len(rest))
    return [start] + rest
