"""The program, one command a line in, one JSON object a line out."""
import glob, json, os, shutil, subprocess, tempfile, threading

SILENCE = 300  # real seconds without an answer


class Gone(Exception):
    """The program has ended, or says nothing any more."""


class Pilot:
    """`script` is what it was told to do."""

    def __init__(self, root, binary):
        self.disk = tempfile.mkdtemp(prefix='monkey-')
        self.errors = open(os.path.join(self.disk, 'errors'), 'w+b')
        environment = dict(os.environ, TMPDIR=self.disk, ASAN_OPTIONS='detect_leaks=0:abort_on_error=0', UBSAN_OPTIONS='print_stacktrace=1')
        self.process = subprocess.Popen([os.path.abspath(binary), '--pilot'], cwd=root, stdin=subprocess.PIPE, stdout=subprocess.PIPE,
                                        stderr=self.errors, text=True, bufsize=1, env=environment)
        self.script = []

    def do(self, command):
        watch = threading.Timer(SILENCE, self.process.kill)
        watch.start()
        try:
            self.process.stdin.write(command + '\n')
            answer = json.loads(self.process.stdout.readline())
        except (OSError, ValueError):
            raise Gone(command) from None
        finally:
            watch.cancel()
        verb = command.split()[0]
        if verb == 'wait' or verb not in ('show', 'picture') and answer['ok']:  # time has also passed when nothing came
            self.script.append(command)
        return answer

    def last_words(self):
        self.errors.seek(0, os.SEEK_END)
        self.errors.seek(max(0, self.errors.tell() - 200_000))
        return self.errors.read().decode(errors='replace')

    def books(self):
        """What the server has written down of the player, or nothing."""
        files = glob.glob(self.disk + '/*/data/practice/*.json')
        return json.load(open(max(files, key=os.path.getmtime))) if files else None

    def close(self):
        try:
            self.process.stdin.close()
            self.process.wait(30)
        except (OSError, subprocess.TimeoutExpired):
            self.process.kill()
            self.process.wait()
        self.process.stdout.close()
        self.errors.close()
        shutil.rmtree(self.disk, ignore_errors=True)
