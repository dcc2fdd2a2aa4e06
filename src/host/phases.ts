import { Category, logger } from '../runtime/log.ts';

const log = logger('StartToLobby', Category.MONITORING);

let current: { readonly name: string; readonly since: number } | undefined;

/** A part of the way from the icon into the game begins, and the one before has ended: the log tells how long it took. */
export function enterPhase(name: string | undefined): void {
  const now = performance.now();
  if (current) log.info(`${current.name}: ${Math.round(now - current.since)} ms`);
  current = name === undefined ? undefined : { name, since: now };
}
