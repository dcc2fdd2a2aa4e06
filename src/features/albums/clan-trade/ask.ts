/** Lets the player choose a card that they lack, and asks their clan for it. */

import { GenericErrorPopup } from '../../../framework/popups/generic-error.ts';
import { GenericPopup } from '../../../framework/popups/generic.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { covered } from '../../../framework/popups/waiting.ts';
import { fitInParent } from '../../../framework/views/nodes.ts';
import { rows } from '../../../framework/views/rows.ts';
import { dressScrollBar, scrollBarViews } from '../../../framework/views/scroll-bar.ts';
import { button, closes, counted, fetchAssets, holder, label, list, scrollBar, sceneView, states } from '../../../framework/views/view.ts';
import { clock, countdown, timeText } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { range } from '../../../runtime/numbers.ts';
import { Observable } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import { type ActiveAsks, ClanWall } from '../../clans/wall/api.ts';
import { type CardType, GlimCards } from '../glim-cards/api.ts';
import { type AlbumNotFullSetsDto, AskForCardsServer, type CardState, cardTypeOf } from './server.ts';

const log = logger('GlimCardsWallAskLoadingInteractor', Category.FEATURE);

const resources = 'ask_for_glim_cardsv2';

/** A card as the popup offers it. */
interface AskedCard {
  readonly id: number;
  readonly name: string;
  readonly isNew: boolean;
  readonly rareness: number;
  readonly number: number;
  readonly albumId: number;
  readonly imageUrl: string;
  readonly tradingChannels: readonly string[];
  readonly count: number;
  readonly didYouKnow: string;
  readonly frameColor: string;
  readonly type: CardType;
  readonly howToGet: string;
}
export const convertCardStateToCardModel = (state: CardState, number = 0): AskedCard => ({
  ...state.config,
  isNew: state.isNew,
  count: state.count,
  type: cardTypeOf(state),
  number,
});
/** Cards that they have are shown, too, so that the set looks as it does in the album. */
const canBeAsked = ({ count, tradingChannels }: AskedCard) => count === 0 && tradingChannels.includes('CLAN_WALL');

async function loadPopupResource(host: Host): Promise<boolean> {
  const hasCome = await fetchAssets(host, resources);
  if (!hasCome) log.error(`Resources can not be loaded for tag=${resources}`);
  return hasCome;
}

const CardItem = sceneView('Wall/TradeArenaPopups/sceneAskCard.object', {
  card: holder('smallCard'),
  look: states('askCardLook', 'other', 'chosen', 'asked', 'owned', 'kept'),
  choose: button('askCardBtn'),
});
/** As many as a set has cards. They stay while the player leafs through the sets. */
const cardViews = 10;

const AskPopup = popup(
  'Wall/TradeArenaPopups/sceneAskForGlimCards@.object',
  {
    set: label('setTxt'),
    previous: counted(button('previousSetBtn')),
    next: counted(button('nextSetBtn')),
    cards: list('askCards'),
    bar: scrollBar('askCardsBar'),
    chosen: label('chosenTxt'),
    ask: counted(button('askClanBtn')),
    askText: label('askClanTxt'),
    close: closes('closeBtn', 'CLOSE'),
  },
  async (view, { album, asks: { itemIds: asked, nextAskAt } }: { album: AlbumNotFullSetsDto; asks: ActiveAsks }, host) => {
    const sets = album.NotFullSets;
    const chosen = new Observable<AskedCard | undefined>(undefined);
    const place = new Observable(0);
    const isAsked = ({ id }: AskedCard) => asked.includes(String(id));
    const lookOf = (card: AskedCard | undefined) => {
      if (!card) return 'other';
      if (canBeAsked(card)) return isAsked(card) ? 'asked' : 'other';
      return card.count > 0 ? 'owned' : 'kept';
    };
    host.start((me) => dressScrollBar(me, view.bar, scrollBarViews('Wall/TradeArenaPopups')));

    const items = rows(host, view.cards, CardItem, async (item, { card }: { id: number; card: AskedCard | undefined }, me) => {
      item.choose.visible = card !== undefined;
      chosen.watch(me, (now) => (item.look.state = now && now === card ? 'chosen' : lookOf(card)));
      item.card.disposeChildren();
      const root = card && (await me.ask(GlimCards.drawCard, { into: item.card, card, asOwned: card.count > 0 || canBeAsked(card) }));
      if (root) fitInParent(me.own(root));
    });
    place.watch(host, (now) => {
      const set = sets[now]!;
      const cards = set.Cards.map((state, i) => convertCardStateToCardModel(state, i + 1));
      view.set.text = `${set.SetName}  ${cards.filter(({ count }) => count > 0).length}/${cards.length}`;
      items.show(range(cardViews).map((id) => ({ id, card: cards[id] })));
    });
    const leaf = (by: number) => void (place.value = (place.value + by + sets.length) % sets.length);
    host.on(view.previous.tapped, () => leaf(-1));
    host.on(view.next.tapped, () => leaf(1));
    host.on(items.tapped, ([, { card }]) => {
      if (card && canBeAsked(card) && !isAsked(card)) chosen.value = card;
    });

    const showButton = () => {
      const left = nextAskAt - clock.now();
      view.chosen.text = chosen.value?.name ?? words(host, 'clan_trade_choose');
      view.ask.enabled = left <= 0 && chosen.value !== undefined;
      view.askText.text = left > 0 ? timeText(left) : words(host, 'clan_trade_ask');
    };
    chosen.watch(host, showButton);
    countdown(host, { to: () => nextAskAt, tick: showButton, done: showButton });
    await host.next(view.ask.tapped);
    return chosen.value;
  },
);

export async function askForCard(host: Host): Promise<void> {
  const loaded = await covered(host, async (me) => {
    const [hasCome, album, asks] = await Promise.all([
      loadPopupResource(me),
      me.attempt(me.ask(AskForCardsServer.notFullSets)),
      me.ask(ClanWall.asks, { feature: 'GlimCards' }),
    ]);
    return hasCome && album ? { album, asks: asks ?? { itemIds: [], nextAskAt: 0 } } : undefined;
  });
  if (!loaded) return void (await host.show(GenericErrorPopup));
  if (loaded.album.NotFullSets.length === 0) {
    return void (await host.show(GenericPopup, {
      title: words(host, 'clan_trade_title'),
      lines: [words(host, 'clan_trade_full')],
      picture: 'ui/cards',
      buttons: [words(host, 'popups_btnName_Ok')],
    }));
  }
  const card = await host.show(AskPopup, loaded);
  if (typeof card !== 'object') return;
  await host.ask(ClanWall.askFor, { feature: 'GlimCards', itemId: String(card.id), itemGroupId: String(card.albumId) });
}
