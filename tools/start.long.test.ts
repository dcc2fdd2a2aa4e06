import { execFileSync, spawn } from 'node:child_process';
import { expect, test } from 'vitest';

interface Running {
  readonly id: number;
  readonly parent: number;
  readonly command: string;
}

const running = (): Running[] =>
  execFileSync('ps', ['-eo', 'pid=,ppid=,args='], { encoding: 'utf8' })
    .trim()
    .split('\n')
    .map((line) => /(\d+) +(\d+) (.*)/.exec(line)!)
    .map(([, id, parent, command]) => ({ id: Number(id), parent: Number(parent), command: command! }));

/** A process, and all that it has started. */
function familyOf(id: number): Running[] {
  const all = running();
  const family = all.filter((one) => one.id === id);
  for (const member of family) family.push(...all.filter(({ parent }) => parent === member.id));
  return family;
}

test.each([
  { killed: 'npm', by: 'SIGTERM', why: 'a script ends it by its id' },
  { killed: 'npm', by: 'SIGHUP', why: 'its terminal closes' },
  { killed: 'npm', by: 'SIGKILL', why: 'nobody can tell the others' },
  { killed: 'run.mjs', by: 'SIGTERM', why: 'somebody has found this process first' },
  { killed: 'start.ts', by: 'SIGKILL', why: 'or this one' },
] as const)('`npm start` leaves nothing behind when $killed gets a $by: $why', async ({ killed, by }) => {
  const npm = spawn('npm', ['start'], { stdio: 'ignore', env: { ...process.env, PORT: '0' } });
  const isServed = () => familyOf(npm.pid!).some(({ command }) => command.includes('local/server/main.ts'));
  await expect.poll(isServed).toBe(true);

  const family = familyOf(npm.pid!);
  process.kill(family.find(({ command }) => command.includes(killed))!.id, by);

  const left = () => running().filter(({ id }) => family.some((member) => member.id === id));
  await expect.poll(left).toEqual([]);
});
