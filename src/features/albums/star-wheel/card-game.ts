/**
 * Games that are paid for with cards. The server keeps each until its last prize has been collected: a game whose answer is
 * lost waits for the player, and no card is taken twice.
 */

import { tellFailure } from '../../../framework/popups/busy.ts';
import { GenericErrorPopup } from '../../../framework/popups/generic-error.ts';
import { covered } from '../../../framework/popups/waiting.ts';
import { type Ask, type Host, Session } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { type Form, int, list, maybe, must, text } from '../../../runtime/record.ts';
import { get, isRefusal, post } from '../../../runtime/server.ts';
import { saved } from '../../../runtime/settings.ts';
import { Sku } from '../../../store/rewards/api.ts';
import { refreshAlbums } from '../glim-cards/api.ts';

const log = logger('StarWheel', Category.FEATURE);

/** Of one game: its requests below `path`, what the player pays with, and what the server tells of a wheel. */
export function gameRequests<B extends Form, W extends Form>(path: string, bet: B, wheel: W) {
  const game = { gameId: must(text), collectionId: int, wheels: list(wheel) };
  return {
    /** Takes the cards. Until the game is over, the same one comes again and nothing more is taken. */
    play: post(`${path}/play`, bet, game, { hasGuid: true }),
    unfinished: get(`${path}/unfinished`, {}, { game: maybe(game) }),
    /** The prize of one wheel, and mostly those that are left to turn. One that has been collected is told again, and paid no more. */
    collect: post(
      `${path}/collect`,
      { gameId: must(text), wheelId: must(int) },
      { rewards: list(Sku), wheels: maybe(list(wheel)) },
      { hasGuid: true },
    ),
  };
}

interface Held {
  readonly gameId: string;
  readonly wheels: readonly { readonly id: number }[];
}
export interface CardGame<B, G extends Held> {
  readonly name: 'CRAFTING' | 'WHEEL_OF_STARS';
  readonly server: {
    readonly play: Ask<B, G>;
    readonly unfinished: Ask<any, { readonly game?: G | undefined }>;
    readonly collect: Ask<{ gameId: string; wheelId: number }, { readonly rewards: Sku[]; readonly wheels?: G['wheels'] | undefined }>;
  };
}

/** Games that have been paid for on this device, and whose end the player has not seen. */
const Begun = saved({ 'StarWheel.Begun': list(text) });
const isBegun = (host: Host, name: string) => host.get(Begun)['StarWheel.Begun'].includes(name);
function note(host: Host, name: string, isOn: boolean): void {
  const begun = host.get(Begun);
  const others = begun['StarWheel.Begun'].filter((other) => other !== name);
  begun['StarWheel.Begun'] = isOn ? [...others, name] : others;
}

export async function unfinishedGame<G extends Held>(host: Host, { name, server }: CardGame<any, G>): Promise<G | undefined> {
  const { game } = await host.ask(server.unfinished);
  if (game?.wheels.length === 0) log.error('Wheels count should be 2 in recovery step');
  const left = game && game.wheels.length > 0 ? game : undefined;
  note(host, name, left !== undefined);
  return left;
}
/** For who has just come back: asks the server only where something may be left. */
export const lostGame = async <G extends Held>(host: Host, game: CardGame<any, G>): Promise<G | undefined> =>
  isBegun(host, game.name) ? unfinishedGame(host, game) : undefined;

/**
 * Pays with cards, in which the albums then show one copy less. If an earlier game is left, that one comes and nothing is taken.
 * It belongs to the session: what is paid brings a game although the screen closes.
 */
function playGame<B, G extends Held>(host: Host, game: CardGame<B, G>, bet: B, albumIds: readonly number[]): Promise<G> {
  const session = host.get(Session);
  const play = async () => {
    const left = await lostGame(session, game);
    if (left) return left;
    note(session, game.name, true);
    try {
      const begun = await session.ask(game.server.play, bet as never);
      session.start((me) => showChanges(me, albumIds));
      return begun;
    } catch (error) {
      if (isRefusal(error)) {
        note(session, game.name, false);
        await session.attempt(showChanges(session, albumIds));
      }
      throw error;
    }
  };
  return host.wait(play());
}

const sparesGone = { title: 'popups_title_OopsEMark_upper', line: 'popups_CollectiblesDuplicates_Error' };
/**
 * The same under an overlay. Without a game, the player has read why. `REFUSED` mostly means that the cards were given away elsewhere,
 * so that they have to choose anew; otherwise they may try again.
 */
export async function playOrTell<B, G extends Held>(
  host: Host,
  game: CardGame<B, G>,
  bet: B,
  albumIds: readonly number[],
): Promise<G | 'REFUSED' | undefined> {
  try {
    return await covered(host, (me) => playGame(me, game, bet, albumIds));
  } catch (error) {
    if (host.ended) throw error;
    host.report(error);
    if (!isRefusal(error)) return void (await tellFailure(host, error));
    await host.show(GenericErrorPopup, sparesGone);
    return 'REFUSED';
  }
}

/** The prize of one wheel, and those that are left to turn. */
export async function collectPrize<G extends Held>(host: Host, game: CardGame<any, G>, held: G, wheelId: number) {
  const session = host.get(Session);
  try {
    const { rewards, wheels } = await host.wait(session.ask(game.server.collect, { gameId: held.gameId, wheelId }));
    const left = wheels ?? (await host.wait(wheelsLeft(session, game, held, wheelId)));
    if (left.length === 0) note(host, game.name, false);
    return { rewards, wheels: left };
  } catch (error) {
    if (isRefusal(error)) note(host, game.name, false); // else the player would be led back to it for ever
    throw error;
  }
}

/** What a small wheel has won may have changed the others, so the server is asked for them. Without its answer they are those of before. */
async function wheelsLeft<G extends Held>(session: Host, game: CardGame<any, G>, held: G, wheelId: number): Promise<G['wheels']> {
  const others = held.wheels.filter(({ id }) => id !== wheelId);
  if (others.length === 0) return others;
  const told = await session.attempt(session.ask(game.server.unfinished));
  return told?.game?.gameId === held.gameId ? told.game.wheels : others;
}

const showChanges = (host: Host, albumIds: readonly number[]): Promise<void> =>
  refreshAlbums(
    host,
    albumIds.map((albumId) => ({ albumId })),
  );
