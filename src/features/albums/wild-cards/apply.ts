/** A wild card becomes the card that the player has chosen: once, and only as the server says. */

import { busy } from '../../../framework/popups/busy.ts';
import { GenericPopup } from '../../../framework/popups/generic.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { int, list, text } from '../../../runtime/record.ts';
import { isRefusal } from '../../../runtime/server.ts';
import { saved } from '../../../runtime/settings.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { words } from '../../../runtime/words.ts';
import { cardsOf, loadActiveAlbum, loadAlbum } from '../glim-cards/api.ts';
import { albumsWith, completionsOf, receivedCards, showCompletions } from '../glim-cards/kit/api.ts';
import { type ActiveWildCard, WildCards } from './api.ts';
import { type Choice, WildCardApplyScreen } from './apply-screen.ts';
import { AddedPopup, WildCardInfoPopup } from './popups.ts';
import { WildCardServer } from './server.ts';
import { activeWildCards, isHeld, refreshWildCards } from './wild-cards.ts';

interface Wish {
  readonly wildCardId: string;
  readonly albumId: number;
  readonly cardId: number;
}

/** Choices that the server may have carried out although its answer never came. */
const Notes = saved({ 'WildCards.BeingApplied': list({ wildCardId: text, albumId: int, cardId: int }) });
const underWay = (host: Host): readonly Wish[] => host.get(Notes)['WildCards.BeingApplied'];
function note(host: Host, { wildCardId }: Pick<Wish, 'wildCardId'>, wish?: Wish): void {
  const others = underWay(host).filter((other) => other.wildCardId !== wildCardId);
  host.get(Notes)['WildCards.BeingApplied'] = wish ? [...others, wish] : [...others];
}

/** It belongs to the session: the card arrives although the screen closes, and is noted until it can be shown. */
async function apply(session: Host, wish: Wish) {
  note(session, wish, wish);
  try {
    const { cards: receipts } = await session.ask(WildCardServer.apply, wish);
    const albums = await albumsWith(session, receipts);
    note(session, wish);
    await Promise.all([session.attempt(refreshWildCards(session)), session.get(wallet).confirm()]); // it may complete a set
    return { receipts, cards: receivedCards(albums, receipts) };
  } catch (error) {
    if (isRefusal(error)) {
      note(session, wish);
      await session.attempt(refreshWildCards(session));
    }
    throw error;
  }
}

async function become(host: Host, wish: Wish, isLost = false): Promise<void> {
  const carryOut = (me: Host) => me.wait(apply(me.get(Session), wish));
  const given = await (isLost ? host.attempt(carryOut(host)) : busy(host, carryOut));
  if (!given) return; // who has just chosen has been told why
  for (const card of given.cards) await host.show(AddedPopup, card);
  await showCompletions(host, completionsOf(given.receipts));
}

export const hasLostChoices = (host: Host): boolean => underWay(host).length > 0;
/** A wild card that the player still has was never spent, so they may choose anew. Of another they see what it has become. */
export async function settleLostChoices(host: Host): Promise<void> {
  if (!hasLostChoices(host) || (await host.attempt(refreshWildCards(host))) === undefined) return; // another time
  for (const wish of underWay(host)) {
    if (isHeld(host, wish.wildCardId)) note(host, wish);
    else await become(host, wish, true);
  }
}

async function loadChoice(host: Host, wildCard: ActiveWildCard): Promise<Choice> {
  const told = await host.attempt(host.ask(WildCardServer.choice, { wildCardId: wildCard.id }));
  const album = told ? await loadAlbum(host, told.albumId) : await loadActiveAlbum(host);
  if (!album) throw new Error(`There is no album for wild card ${wildCard.id}.`);
  const availableCards = cardsOf(album);
  // Without its list, the server has the last word when the player has chosen.
  const cardIds =
    told?.cardIds ?? availableCards.flatMap(({ id, shinyVersionInfo }) => [id, ...(shinyVersionInfo ? [shinyVersionInfo.id] : [])]);
  return { wildCard, albumId: album.id, availableCards, offeredIds: new Set(cardIds) };
}

const tellExpired = (host: Host) =>
  host.show(GenericPopup, {
    title: words(host, 'wild_expired'),
    lines: [words(host, 'wild_expired_text')],
    buttons: [words(host, 'popups_btnName_Ok')],
  });

/** The one that the player has tapped, or the one that expires first. */
async function useWildCard(host: Host, wanted: string | undefined): Promise<void> {
  await settleLostChoices(host);
  const active = activeWildCards(host).sort((a, b) => a.expiration - b.expiration);
  const wildCard = wanted === undefined ? active[0] : active.find(({ id }) => id === wanted);
  if (!wildCard || (await host.show(WildCardInfoPopup, wildCard)) !== 'CHOOSE') return;
  const choice = await busy(host, (me) => loadChoice(me, wildCard));
  const answer = choice && (await host.show(WildCardApplyScreen, choice));
  if (answer === 'EXPIRED') return void (await tellExpired(host));
  if (typeof answer === 'object') await become(host, { wildCardId: wildCard.id, albumId: choice!.albumId, cardId: answer.cardId });
}

/** Others wait until it is over. */
export const openWildCards = async (host: Host, { id }: { readonly id?: string } = {}): Promise<void> => {
  host.publish(WildCards.flowStarted);
  const end = host.own(() => host.get(Session).publish(WildCards.flowEnded));
  try {
    await useWildCard(host, id);
  } finally {
    end();
  }
};
