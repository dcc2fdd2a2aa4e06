/** A bag opens in front of the player: card by card, and then what was in the other one. */

import { boxStates } from '../../../framework/look/box.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { button, closes, counted, holder, label, states } from '../../../framework/views/view.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { flag, text } from '../../../runtime/record.ts';
import { isRefusal } from '../../../runtime/server.ts';
import { saved } from '../../../runtime/settings.ts';
import { after } from '../../../runtime/signal.ts';
import { play, wait } from '../../../runtime/steps.ts';
import { words } from '../../../runtime/words.ts';
import { getAdditionalData, type Sku } from '../../../store/rewards/api.ts';
import { Vevu } from './api.ts';
import { cardsIn, showCard } from './cards.ts';
import { CollectionsServer, LootBox, type VevuLootBox } from './server.ts';
import { loadVevuState, type VevuAlbum } from './state.ts';

interface BagOpening {
  readonly isBig: boolean;
  readonly album: VevuAlbum;
  readonly lootBox: VevuLootBox;
}
const patienceMs = 30_000;

const BagPopup = popup(
  ({ isBig }: BagOpening) => `GlimHeroes/GlimVevu/Bag/${isBig ? 'sceneBigBagOpening' : 'sceneBagOpening'}@.object`,
  {
    bag: states('box', ...boxStates),
    place: states('bagPlace', 'closed', 'opened'),
    hint: label('bagHintTxt'),
    tap: button('bagBtn'),
    cards: holder('receivedCards'),
    missed: holder('missedCards'),
    missedText: label('missedTxt'),
    ok: counted(closes('continueBtn', 'DONE')),
  },
  async (view, { album, lootBox }: BagOpening, host) => {
    const cards = cardsIn(album, lootBox.Contents);
    const [received, missed] = [cards.filter(({ mark }) => mark !== 'missed'), cards.filter(({ mark }) => mark === 'missed')];
    view.ok.visible = view.missedText.visible = false;
    view.place.state = 'closed';
    view.bag.state = 'waits';
    view.hint.text = words(host, 'vevu_tapBag');
    await host.choice({ tapped: view.tap.tapped, late: after(patienceMs) });
    host.publish(Vevu.bagOpens);
    view.hint.text = '';
    view.tap.enabled = false;
    const all = await Promise.all(received.map(({ card, mark }) => showCard(host, view.cards, album, card, { mark })));
    for (const one of all) one.look.visible = false;
    await host.animate(play(view.bag, 'opens'));
    view.place.state = 'opened';
    view.hint.text = words(host, 'vevu_found');
    for (const one of all) {
      one.look.visible = true;
      await host.animate(play(one.look, 'appears'), wait(80));
    }
    view.missedText.visible = missed.length > 0;
    for (const { card } of missed) await showCard(host, view.missed, album, card, { mark: 'missed' });
    view.ok.visible = true;
  },
  { assets: 'GlimHeroes/GlimVevu/Bag', showing: 'empty', back: false },
);

/** Answers whether the player has seen the cards. */
async function openBag(host: Host, isBig: boolean, load: (host: Host) => Promise<VevuLootBox>): Promise<boolean> {
  const opened = await busy(host, async (me) => ({ lootBox: await load(me), state: await loadVevuState(me) }));
  if (!opened?.state) return false;
  const { activeAlbum: album } = opened.state;
  await host.show(BagPopup, { isBig, album, lootBox: opened.lootBox });
  for (const { card, mark } of cardsIn(album, opened.lootBox.Contents)) {
    if (mark === 'missed') continue;
    if (mark === 'new') card.setNew(true);
    host.publish(Vevu.cardReceived, { cardId: card.id, isNew: mark === 'new' });
  }
  return true;
}

/** A bag that the server may have opened although its answer never came. It tells again what was in it. */
const Noted = saved({ VevuBagBeingOpened: { guid: text, isBig: flag } });

/** All that wait, one after the other: given as a prize, or on a visit that was cut short. */
export async function openWaitingBags(host: Host): Promise<boolean> {
  const state = await host.attempt(loadVevuState(host));
  if (!state) return false;
  const notes = host.get(Session).get(Noted);
  const forget = () => void (notes.VevuBagBeingOpened = { guid: '', isBig: false });
  const noted = notes.VevuBagBeingOpened;
  const isLost = noted.guid !== '' && !state.bags.some(({ guid }) => guid === noted.guid);
  const [first, ...rest] = isLost ? [noted, ...state.bags] : state.bags;
  if (!first) return false;
  const { guid, isBig } = (notes.VevuBagBeingOpened = first);
  const isOpened = await openBag(host, isBig, async (me) => {
    try {
      return (await me.ask(CollectionsServer.openBag, { guid })).lootBox;
    } catch (error) {
      if (isRefusal(error)) forget();
      throw error;
    }
  });
  if (!isOpened) return true;
  forget();
  if (rest.length > 0) await openWaitingBags(host);
  return true;
}

const Bought = { ...LootBox, bagType: text };
/** A purchase tells at once what was in the bag; else the bag waits. Answers false where there is neither. */
export async function openBoughtBags(host: Host, rewards: readonly Sku[]): Promise<boolean> {
  const bags = rewards.flatMap((sku) => getAdditionalData(sku, Bought) ?? []).filter(({ Contents }) => Contents.length > 0);
  let isShown = false;
  for (const { bagType, ...lootBox } of bags) isShown = (await openBag(host, bagType === 'big', async () => lootBox)) || isShown;
  return isShown || openWaitingBags(host);
}
