import { type Host, perSession } from '../runtime/host.ts';
import { Category, logger } from '../runtime/log.ts';
import { LoadingEvents } from './loading-events.ts';
import { Gate } from '../runtime/turns.ts';

const log = logger('TaskResultNodeManager', Category.INIT);

/** Something to do between login and lobby: load the player's level, start the features. */
export interface StartStep<Name extends string = string> {
  /** What must be done before. If one of these fails, so does this one. */
  readonly needs?: readonly Name[];
  /** The lobby waits for it, unless this is false. */
  readonly lobbyWaits?: false;
  /** Nobody can play without it, unless this is false. */
  readonly critical?: false;
  /** Gets the session, so what it starts goes on until logout. */
  readonly run: (session: Host) => unknown;
}

/** A step may shut it for longer than a step may take: `session.get(lobbyGate).isOpen = false`. */
export const lobbyGate = perSession(() => new Gate(true));

const grace = 10_000; // ms for steps that are not worth a longer wait, and after which one behind the lobby is reported as hanging
const patience = 60_000; // ms after which a step has failed

async function tooLong(life: Host, { critical, lobbyWaits }: StartStep): Promise<never> {
  const ms = critical === false && lobbyWaits !== false ? grace : patience;
  await life.delay(ms);
  throw new Error(`It was not done after ${ms / 1000} s`);
}

/** Stands below its line in the log, always with the same fields, so that it can be counted over many players. */
interface ProcessingError {
  readonly errorMessage: 'dependency_chain_error' | 'missing_result_from_failed_node';
  readonly reason: string;
  readonly nodeName: string;
  readonly isNodeCritical?: 'false';
  readonly isNodeLobbyBlocker?: 'true' | 'false';
}
const record = (error: ProcessingError) => JSON.stringify({ isNodeCritical: '', isNodeLobbyBlocker: '', nodeDependencies: '', ...error });

/**
 * Runs each step as soon as those that it needs are done, and returns when the lobby may open; the others go on behind it.
 * Fails when a critical step has failed. It always ends: steps that wait for each other, or for one that is not there, fail.
 */
export async function startUp<Name extends string>(
  session: Host,
  steps: Readonly<Record<Name, StartStep<NoInfer<Name>>>>,
  progress: (part: number) => void = () => {},
): Promise<void> {
  const began = performance.now();
  const names = Object.keys(steps) as Name[];
  const later = names.filter((name) => steps[name].lobbyWaits === false);
  const first = later.length < names.length ? names.filter((name) => !later.includes(name)) : names;
  const runs = new Map<Name, Promise<void>>();
  const over = new Set<Name>();
  const failed = new Map<Name, Error>();
  const left = (some: readonly Name[]) => some.filter((name) => !over.has(name));

  /** `waiting` leads from the step that was asked for to this one. */
  const done = (name: Name, waiting: readonly Name[] = []): Promise<void> => {
    if (waiting.includes(name)) throw new Error(`These wait for each other: ${[...waiting, name].join(' -> ')}`);
    const run = runs.get(name) ?? attempt(name, [...waiting, name]);
    runs.set(name, run);
    return run;
  };
  const noteMissing = (name: Name) =>
    log.warn(
      `Requested result '${name}' from failed non-critical node '${name}', returning null`,
      record({
        errorMessage: 'missing_result_from_failed_node',
        reason: name,
        nodeName: name,
        isNodeCritical: 'false',
        isNodeLobbyBlocker: later.includes(name) ? 'false' : 'true',
      }),
    );
  const attempt = async (name: Name, waiting: readonly Name[]) => {
    try {
      if (!steps[name]) throw new Error('There is no such step');
      const { needs = [], run } = steps[name];
      const tooLate = later.includes(name) ? [] : needs.filter((need) => later.includes(need));
      if (tooLate.length > 0) {
        const reason = `Node '${name}' with isLobbyBlocker=true cannot have dependencies with isLobbyBlocker=false. Invalid dependencies: ${tooLate.join(', ')}`;
        log.error(reason, record({ errorMessage: 'dependency_chain_error', reason, nodeName: name }));
        throw new Error(reason);
      }
      await Promise.all(needs.map((need) => done(need, waiting)));
      const broken = needs.find((need) => failed.has(need));
      if (broken) {
        if (steps[broken]?.critical === false) noteMissing(broken);
        throw new Error(`It needs ${broken}, which failed`);
      }
      await session.run((me) => Promise.race([Promise.resolve(run(session)), tooLong(me, steps[name])]));
    } catch (error) {
      failed.set(name, error as Error);
      if (!session.ended) log.error(`${name} failed`, error);
    }
    over.add(name);
    session.scope.find(LoadingEvents)?.updateLoadingProgress.emit(name);
    progress(1 - left(first).length / first.length);
  };

  for (const name of names) void done(name);
  await session.wait(Promise.all(first.map((name) => done(name))));

  const broken = names.filter((name) => failed.has(name));
  const critical = broken.filter((name) => steps[name].critical !== false);
  const others = broken.length - critical.length;
  const running = left(later);
  const fatal = critical.filter((name) => first.includes(name));
  const failure = `Critical nodes failed: ${fatal.map((name) => `${name}: ${failed.get(name)!.message}`).join(', ')}`;
  if (fatal.length > 0) log.error(`Process failed: ${failure}`);
  else if (others > 0) log.warn(`Process completed with ${others} non-critical failures. Some features may be limited.`);
  log.info(
    [
      `Task Nodes Result - Processing completed in ${((performance.now() - began) / 1000).toFixed(2)} seconds.`,
      `Added ${names.length} nodes: ${names.length - later.length} blocker nodes, ${later.length} non-blocker nodes.`,
      `Finished ${names.length - left(names).length} nodes, ${running.length} non-blocker nodes are still running:`,
      ` -> ${running.length > 0 ? ` (${running.join(', ')})` : ''}.`,
      `Errors: ${critical.length}, Failed non-critical: ${others}, Results count: ${names.length - left(names).length - broken.length}`,
    ].join('\n'),
  );
  session.start(async (me) => {
    await me.delay(grace);
    if (left(later).length > 0) log.warn(`Still not done ${grace} ms later: ${left(later).join(', ')}`);
  });
  if (fatal.length > 0) throw new Error(failure);
}
