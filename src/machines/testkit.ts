import { gameRoute, keyOf, type Sent, type Spin, type Trigger } from '../machine/answer.ts';
import { fieldsOf, type Machine } from '../machine/machine.ts';
import type { Ask, GameServer } from '../machine/request.ts';
import { dealOf, type Wanted } from '../machine/stand-in/rulebook.ts';
import type { Stub } from '../machine/stubs.ts';
import { MachineServer, type Visit, Walk } from '../machine/testkit.ts';
import { wholeFieldOf } from '../machine/wire/whole-field.ts';
import { range } from '../runtime/numbers.ts';
import { Random } from '../runtime/random.ts';
import type { Manner } from '../stand-in/stranger.ts';
import { loadMachine } from './load.ts';
import { faces } from './registry.ts';
import { readRulebookAs } from './rulebooks.ts';

/** Those whose tests are the same for all: every machine, or the ones that `npm test 449` names. */
const named = process.env['MACHINES']?.split(',').map(Number);
export const testedFaces = faces.filter(({ machine }) => named?.includes(machine) ?? true);
export const testedMachines = testedFaces.map(({ machine }) => machine);
/**
 * Test files run side by side, and one with all machines would be waited for: each of `files` gets some of them. Named ones
 * are few, and all for the first.
 */
export const dealtTo = (file: number, files: number): readonly number[] =>
  testedMachines.filter((_, place) => (named ? file === 1 : place % files === file - 1));

interface Sitting extends Visit {
  readonly asked?: (ask: Ask) => Ask;
  readonly manners?: readonly Manner[];
  /** The server plays it with other fields than the client knows. */
  readonly played?: (machine: Machine) => Machine;
}

/**
 * A player at a machine without pictures, for the story of one feature. `retold`: the same answers as another server would
 * write them; `asked`: and what such a server is asked, as ours knows it.
 */
export async function sitDownAt(
  id: number,
  seed = 1,
  retold = (answer: Sent, _ask: Ask): Sent => answer,
  { asked = (ask) => ask, manners, played = (machine) => machine, ...visit }: Sitting = {},
) {
  const rulebook = await readRulebookAs(id, played);
  const server = new MachineServer(() => rulebook, new Random(seed));
  if (manners) server.manners = manners;
  const ask: GameServer = async (machine, ask) => retold(await server.ask(machine, asked(ask)), ask);
  const walk = await Walk.open(await loadMachine(id), { ask }, { services: server, ...visit });
  const { screen, slot } = walk;
  server.sellFeatures(slot);
  await walk.toIdle();

  let shown: string[] = [];
  let answers: Spin[] = [];
  const [set, open] = [screen.set.bind(screen), screen.open.bind(screen)];
  screen.set = (node, state) => (shown.push(`${node} ${state}`), set(node, state));
  screen.open = (scene) => (shown.push(scene), open(scene));
  slot.events.add((event) => event === 'answered' && answers.push(slot.spin));

  /** One press and all that follows from it: the server's answers, and in their order the scenes and states ("wheel give") that fit. */
  async function spin(...outcomes: Wanted[]) {
    [shown, answers] = [[], []];
    // The machine would take the server's complaint for a refusal, and the test would never show it.
    for (const outcome of outcomes) if (outcome !== 'error') dealOf(rulebook, outcome);
    server.force(...outcomes);
    await walk.spin();
    if (walk.errors.length) throw walk.errors[0];
    return { answers, seen: (what: RegExp) => shown.filter((each) => what.test(each)) };
  }
  return { walk, screen, slot, server, spin };
}

/** A server that has only the canned answers of a machine. */
export const canned =
  (stubs: readonly Stub[]): GameServer =>
  async (machine, { route }) =>
    stubs.find(({ matches }) => matches({ path: `${machine}/${route}`, args: {} }))?.answer().response;

/** An answer as most servers write it: they don't name the fields that turn. */
export function withoutFieldLists(answer: Sent): Sent {
  const parts = ['machine', 'spinResult', 'lastSpinResult'].filter((key) => answer[key]);
  const without = ({ activeFields: _, fieldsToSpin: __, ...part }: Sent) => part;
  return { ...answer, ...Object.fromEntries(parts.map((key) => [key, without(answer[key] as Sent)])) };
}

/** Answers of a server that has no such fields, wherever they stand. */
export const without =
  (...fields: string[]) =>
  (answer: Sent): Sent =>
    JSON.parse(JSON.stringify(answer), (key, value: unknown) => (fields.includes(key) ? undefined : value)) as Sent;

/** An answer of a server that tells no more than it must: no balance, strips or single wins, and not which fields turn. */
export const withoutExtras = without(
  'userStatus',
  'activeFields',
  'fieldsToSpin',
  'amounts',
  'added',
  'reelsToSpin',
  'payTable',
  'knowsGuid',
);

/** An answer of a server that counts each cell as a reel, line after line. The one that is `still` it doesn't tell. */
export const asSingleCells =
  (reels: number, still?: number) =>
  (answer: Sent): Sent =>
    without(`P_${still}_0`)(
      JSON.parse(
        JSON.stringify(answer).replace(/P_(\d+)_(\d+)/g, (_, reel: string, line: string) => `P_${Number(line) * reels + Number(reel)}_0`),
      ) as Sent,
    );

/** A legacy answer of a server that lets the icons alone tell what coins are worth. */
export function withoutCoinValues(answer: Sent): Sent {
  const result = answer['spinResult'] as (Sent & { readonly features: readonly Trigger[] }) | undefined;
  const features = result?.features.filter(({ triggerType, winType }) => triggerType !== 'ICON' || winType !== 'COINS');
  return result ? { ...answer, spinResult: { ...result, features, iconValues: undefined } } : answer;
}

/** What a legacy server may answer to a pick: the round, without reels, and without a word of what comes next. */
export function onlyTheRound(answer: Sent, { route }: Ask): Sent {
  const result = answer['spinResult'] as Sent | undefined;
  if (!result || !route.startsWith(gameRoute(''))) return answer;
  const round = Object.fromEntries(Object.entries(result).filter(([key]) => !ofReels.has(key)));
  return { ...round, totalWin: result['totalWin'] ?? result['winAmount'] };
}
const series = ['freeSpins', 'totalFreeSpins', 'winFreeSpinsCount', 'freeSpinModeId', 'initialFsWinAmount', 'freeSpinsAmount'];
const ofReels = new Set([...series, 'viewReels', 'winLines', 'winAmount', 'featureStates', 'scatter', 'bonusGameWon']);

/** The same server may open with the last spin, as it was, and say whether the game that it has won is over. */
export function onlyTheLastSpin() {
  let last: unknown;
  return (answer: Sent, ask: Ask): Sent => {
    const { lastSpinResult, spinResult } = answer as { readonly [key: string]: Sent | undefined };
    if (spinResult && !ask.route.startsWith(gameRoute(''))) last = spinResult;
    if (!lastSpinResult || !last) return onlyTheRound(answer, ask);
    return { ...answer, lastSpinResult: last, bonusGameCompleted: !(lastSpinResult['scatter'] || lastSpinResult['bonusGameWon']) };
  };
}

const indexKeys = new Set(['position', 'fromPosition', 'toPosition']);
const indexLists = new Set(['positions', 'iconsIndexes', 'restoredIconsIndexes']);

/** A legacy answer of a server that sends the lines of the fields that have turned, no others, and counts positions in these. */
export function onlyWhatTurned(machine: Machine, answer: Sent): Sent {
  const key = answer['spinResult'] ? 'spinResult' : 'lastSpinResult';
  const result = answer[key] as Sent | undefined;
  if (!result?.['viewReels']) return answer;
  const whole = wholeFieldOf(machine);
  const topOf = (field: number) => Math.floor(whole.decodeIconIndex(keyOf({ field, reel: 0, line: 0 }))! / whole.reels);
  const linesOf = (field: number) => range(fieldsOf(machine)[field]!.rows).map((line) => topOf(field) + line);
  const sent = [...new Set((result['activeFields'] as number[]).flatMap(linesOf))].sort((a, b) => a - b);
  const moved = (index: number) => {
    const line = sent.indexOf(Math.floor(index / whole.reels));
    return line < 0 ? [] : [line * whole.reels + (index % whole.reels)];
  };
  const retell = (told: unknown, key = ''): unknown => {
    if (typeof told === 'number' && indexKeys.has(key)) return moved(told)[0];
    if (Array.isArray(told)) return indexLists.has(key) ? told.flatMap(moved) : told.map((each) => retell(each));
    if (typeof told !== 'object' || told === null) return told;
    const own = Object.fromEntries(Object.entries(told).map(([key, inner]) => [key, retell(inner, key)]));
    return own['triggerType'] === 'ICON' ? { ...own, triggerId: moved(Number(own['triggerId']))[0] } : own;
  };
  const viewReels = (result['viewReels'] as number[][]).filter((_, line) => sent.includes(line));
  return { ...answer, [key]: { ...(retell(result) as Sent), viewReels } };
}
