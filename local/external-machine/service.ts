/** The server of the machine's makers. It plays for whoever has a ticket, and the game server gives those out. */

import { ResultCode } from '../../src/machine/external/toolkit/retry.ts';
import { newId } from '../../src/runtime/base/bytes.ts';
import { clock } from '../../src/runtime/clock.ts';
import { sum } from '../../src/runtime/numbers.ts';
import { Random } from '../../src/runtime/random.ts';
import { int, reader, text } from '../../src/runtime/record.ts';
import { raise, Spun } from '../../src/stand-in/events.ts';
import { listExternalMachine } from '../../src/stand-in/machines.ts';
import { keeps, type Player, playFor, statusOf } from '../../src/stand-in/player.ts';
import { Refusal, refuse } from '../../src/stand-in/refusal.ts';
import type { Route } from '../../src/stand-in/stand-in.ts';
import { betsFor, rememberBet } from '../../src/store/bets/stand-in.ts';
import type { Game } from '../server/game.ts';
import { Denied } from '../server/request.ts';
import { face } from './face.ts';
import { lines, reels, type Round, rows, weights, winsOn } from './rules.ts';

/**
 * The name `machine` is also the first part of the start route's path and the key under which bets
 * are looked up and remembered.
 */
const { machine, name, level } = face;
const folder = '/server/external-machine/';
const ticketLives = 10 * 60_000; // ms; then the client has to say again who plays

listExternalMachine({ id: machine, name, level, icon: `${folder}tile.webp` });

const ticketOf = keeps('external machine', () => ({ ticket: '', until: 0 }));
const chance = new Random();
const all = weights.reduce<number>((sum, weight) => sum + weight, 0);

/**
 * Draws a symbol by its weight: the draw loses one weight after another until it falls below zero.
 * With the weights 7, 6, 7 a draw of 10 becomes 3, then −3, which gives symbol 1. The draw must
 * stay below the total of 105, or `findIndex` would answer −1.
 */
function fall(): number {
  let left = chance.next(all);
  return weights.findIndex((weight) => (left -= weight) < 0);
}

/** The start record. Asked again, it prolongs the ticket. */
const startGame: Route = Object.assign(
  (player: Player) => {
    const kept = ticketOf(player);
    // The player's id has to stand before the dot, since `playRound` reads it from there to know
    // whose state to change.
    kept.ticket ||= `${player.id}.${newId()}`;
    kept.until = clock.now() + ticketLives;
    return {
      ticket: kept.ticket,
      dynamicSdkPath: 'client/external-machine.js', // beside the game: in full it would be http, from which phones take no code
      dynamicSdkVersion: '1.0.0',
      machineConfigs: { server: folder, configs: { scaling: { scaleCoefficient: 1 } } },
      metadata: { staticPreloaderEnabled: true, preloaderPath: `${folder}preloader.webp`, cheatsPath: `${folder}paytable.webp` },
    };
  },
  { http: 'POST', base: 'stage_data:gateway_service_path', path: `${machine}/startGame`, envelope: 'MAIN' as const },
);
export const externalMachineRoutes: readonly Route[] = [startGame];

const ask = reader({ ticket: text, bet: int, token: text, guid: text });

/**
 * Ticket, term and bet are checked before the bet is remembered or played.
 */
function play(player: Player, { ticket, bet, token }: ReturnType<typeof ask>): object {
  const kept = ticketOf(player);
  if (!kept.ticket || kept.ticket !== ticket) throw new Denied(401, 'This ticket is not valid.');
  // The ticket itself stays the same when `startGame` moves its term, so the client can go on with
  // the one it has.
  if (kept.until < clock.now()) refuse(ResultCode.TICKET_NEED_PROLONGATION, 'This ticket is too old.');
  // Amount and token have to match in one and the same bet, so the token of one can't be joined to
  // the amount of another.
  const chosen = betsFor(player, machine).find((each) => each.totalBet === bet && each.token === token);
  if (!chosen) throw new Denied(400, `There is no bet of ${bet} here.`);
  rememberBet(player, machine, chosen);
  playFor(player, bet);
  // Reels outside, rows inside: `winsOn` reads `fields[reel][row]`.
  const fields = Array.from({ length: reels }, () => Array.from({ length: rows }, fall));
  const wins = winsOn(fields);
  // Wins count in bets of a line, while `bet` covers all ten lines. With a bet of 100, lines that
  // pay 7 and 20 give 27 × 100 / 10 = 270. Rounding comes after the sum, so that fractions of
  // several lines add up first.
  const win = Math.round((sum(wins.map(({ pays }) => pays)) * bet) / lines.length);
  player.coins += win;
  raise(player, Spun, { machine, kind: 'spin', bet, win, icons: fields.flat() });
  // The status is taken last, when the win is already among the coins.
  return { fields, wins, win, userStatus: statusOf(player) } satisfies Round & { userStatus: object };
}

/** One round. A request that comes again gets the same one. */
export async function playRound(game: Game, body: unknown): Promise<string> {
  const asked = ask(body, 'The round');
  // `parseInt` stops at the dot, so "42.abc" gives 42. This only finds the player; `play` then
  // compares the whole ticket.
  const player = Number.parseInt(asked.ticket, 10);
  // A ticket without a leading number gives NaN. Written as `!(player > 0)` the test catches that
  // too, which `player <= 0` would not.
  if (!(player > 0) || asked.guid.length > 100) throw new Denied(401, 'This ticket is not valid.');
  try {
    // The guid is part of the last argument, so a repeated request carries the same key and a new
    // round another.
    return await game.change(player, 'external machine', (one) => play(one, asked), `external machine ${asked.guid}`);
  } catch (error) {
    // A refusal becomes an ordinary answer with its code inside; `Denied` and other errors go on
    // to the caller.
    if (error instanceof Refusal) return JSON.stringify({ wyxErrorResponse: { resultCode: error.code } });
    throw error;
  }
}
