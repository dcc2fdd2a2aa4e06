import { flag, or, text } from '../runtime/record.ts';
import type { Call } from '../runtime/server.ts';
import { saved } from '../runtime/settings.ts';
import type { Sent } from './answer.ts';

/** Developers can have machines answered by stubs, to see the same outcome in every spin. */
export const StubSettings = saved({
  IsGameApiStubEnabled: flag,
  /** The chosen pack's address at the service of stubs, or `ownStubs`. */
  GameApiStubId: or(text, '0'),
});
/** The pack of the machine itself, which needs no service. */
export const ownStubs = 'machine';

/** A canned answer to some of a machine's requests, in place of the server's. */
export interface Stub {
  readonly matches: (call: Pick<Call, 'path' | 'args'>) => boolean;
  /** `mergePath`: the part of the server's answer in which the response goes. */
  readonly answer: () => { readonly response: Sent; readonly mergePath?: string };
}

export const SMART_BET_RESPONSE = {
  availableBets: [1_000, 5_000, 20_000].map((bet) => ({ totalBet: bet, baseBet: bet, token: `stub-${bet}` })),
  currentWager: 1,
};

/** The answers of a machine by its routes. Its bets are those of every stub, unless the server is to tell them (`false`). */
export const stubsOf = (
  machine: number,
  answers: Readonly<Record<string, Stub['answer']>>,
  bets: 'featured' | 'wagedBets' | false = 'featured',
): readonly Stub[] => [
  ...Object.entries(answers).map(([route, answer]): Stub => ({ matches: ({ path }) => path === `${machine}/${route}`, answer })),
  {
    matches: ({ path, args }) =>
      bets !== false &&
      path === `smart-bets/public/bets/${bets}` &&
      (args as { readonly machineId?: string }).machineId === String(machine),
    answer: () => ({ response: SMART_BET_RESPONSE }),
  },
];

/** Icons as they are seen, line by line. */
export const reelsOf = (lines: readonly (readonly number[])[]): Sent => ({
  reels: Object.fromEntries(lines.flatMap((icons, line) => icons.map((icon, reel) => [`P_${reel}_${line}`, icon]))),
});
