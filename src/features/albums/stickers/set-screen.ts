/** The set of stickers of these weeks: what the player has of it, how long it runs, and what it brings. */

import { themes } from '../../../framework/look/theme.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { InfoPages, pagesOfAsset, rulesPage } from '../../../framework/toolkit/info-pages.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { rows } from '../../../framework/views/rows.ts';
import { button, closes, holder, label, progress, states } from '../../../framework/views/view.ts';
import { at, clock, countdown, timeText } from '../../../runtime/clock.ts';
import { days } from '../../../runtime/durations.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { shareOf } from '../../../runtime/numbers.ts';
import { words } from '../../../runtime/words.ts';
import { GlimStore } from '../../../store/api.ts';
import { type Card, GlimCards, loadAlbum } from '../glim-cards/api.ts';
import { imageUrl, markSeen, showSmallCard, SmallCard } from '../glim-cards/kit/api.ts';
import { loadActiveSet, type StickerSet } from './challenge.ts';
import { milestonePanel } from './milestone-panel.ts';

const log = logger('OpenStickersActiveSetCommand', Category.FEATURE);

/** From here on the time is red. */
const redTimerTicks = days(1);

/**
 * The position of an icon picks its text: the second one goes with `stickers_rule_1`. Another icon
 * needs another text.
 */
const ruleIcons = ['GlimCardsVer2/GlimStickers/sheet', 'ui/calendar', 'ui/chest'];
/** Pages of the operators for this album, or our own. */
async function showInfoPages(host: Host, albumId: number): Promise<void> {
  // A failed load counts as no pages, so the player gets our own rules instead of an error.
  const drawn = await pagesOfAsset(host, { assetId: `GlimStickersInfo_${albumId}` }).catch(() => []);
  const rules = rulesPage(...ruleIcons.map((icon, i) => ({ icon, text: words(host, `stickers_rule_${i}`) })));
  await host.show(InfoPages, {
    title: words(host, 'stickers_title'),
    theme: themes.candy,
    tabs: [{ pages: drawn.length > 0 ? drawn : [rules] }],
  });
}

export const stickersTutorial = 'glim-stickers-set';

/**
 * Starts from the set that `openActiveSet` has loaded, so the first drawing of the cards needs no
 * further request for it. Later changes of the cards load it again.
 */
export const StickersAlbumSet = popup(
  'GlimCardsVer2/GlimStickers/Album/Set/sceneGCStickersAlbumSet@.object',
  {
    title: label('titleTxt'),
    timer: states('timer', 'defaultTimer', '24HTimer'),
    time: label('timeTxt'),
    ended: label('endedTxt'),
    cards: holder('stickersHolder'),
    progress: progress('stickersProgress'),
    count: label('stickersCountTxt'),
    milestones: holder('milestonesHolder'),
    info: button('infoBtn'),
    packs: button('packsBtn'),
    close: closes('closeBtn', 'CLOSE'),
  },
  async (view, { active, set: first, expireTime }: StickerSet, host) => {
    // Compared with the clock at each call, so a tap after an offer has run out leads to the
    // card's details, not to the store.
    const offerFor = ({ id }: Card) => active.offers.find(({ cardId, until }) => cardId === id && until > clock.now());
    const items = rows(host, view.cards, SmallCard, (item, card: Card, me) => {
      showSmallCard(me, item, card);
      if (!card.isAvailable) item.image.picture = imageUrl(me, active.emptyCardBg, 'small');
      // A sticker that can be bought now shines although it is missing.
      const offer = offerFor(card);
      if (!offer) return;
      // The state that `showSmallCard` has just set is kept, so that it can be put back when the
      // offer ends. Read any later, it would be 'GOLD' itself.
      const { state } = item.gleam;
      item.gleam.state = 'GOLD';
      me.on(at(offer.until), () => void (item.gleam.state = state));
    });
    host.on(items.tapped, ([, card]) =>
      offerFor(card)
        ? host.ask(GlimStore.open, { tab: 'OFFERS', activationSource: 'GlimStickers' })
        : host.ask(GlimCards.showCardInfo, { albumId: active.albumId, cardId: card.id }),
    );
    // Runs at the start and after each change of the cards. With 5 of 12 held the text is '5 /
    // 12'.
    const show = ({ name, cards, cardsAvailableCount: held }: StickerSet['set']) => {
      view.title.text = name.toUpperCase();
      view.progress.value = shareOf(held, cards.length);
      view.count.text = `${held} / ${cards.length}`;
      items.show(cards);
      const fresh = cards.filter(({ isNew }) => isNew).map(({ id }) => id);
      // Marking runs beside the drawing and isn't waited for. The cards were handed to the rows
      // with `isNew` still set, so they can show as new this time. `markSeen` takes the whole
      // album, hence the loading.
      if (fresh.length > 0) host.start(async (me) => markSeen(me, await loadAlbum(me, active.albumId, active.iteration), fresh));
    };
    show(first);
    const over = () => {
      view.time.visible = false;
      view.ended.visible = true;
    };
    // Hidden before the countdown is set up, because `over` is what turns it on.
    view.ended.visible = false;
    // A set without an end has neither a timer nor a countdown, so `over` is not called for it.
    view.timer.visible = expireTime !== undefined;
    if (expireTime !== undefined)
      countdown(host, {
        to: () => expireTime,
        tick(left) {
          // With 25 hours left it is the default look, with 23 hours the other one; exactly one
          // day is still the default.
          view.timer.state = left < redTimerTicks ? '24HTimer' : 'defaultTimer';
          view.time.text = timeText(left);
        },
        done: over,
      });
    host.on(view.info.tapped, () => showInfoPages(host, active.albumId));
    host.on(view.packs.tapped, () => host.ask(GlimCards.openPacks, { triggerSource: 'STICKERS' }));
    host.on(GlimCards.cardsChanged, async () => {
      const now = await loadActiveSet(host);
      // When the set has ended in the meantime, nothing is loaded and the last state stays on
      // view.
      if (now) show(now.set);
    });
    const panel = await milestonePanel(host, view.milestones, active);
    // A listener of its own beside the one above: cards and milestones are loaded separately, and
    // this one needs the panel to exist.
    host.on(GlimCards.cardsChanged, () => panel.update());
    // Started, not awaited, because the prizes wait for the player and would hold up the building
    // of this popup. The tutorial comes after them, so it doesn't talk over a prize.
    host.start(async (me) => {
      await panel.celebrate();
      await tutorial(me, stickersTutorial, 'Local', [{ text: words(me, 'stickers_tutorial'), highlight: ['milestonePanel'] }]);
    });
  },
  { assets: 'GlimCardsVer2/GlimStickers', showing: 'empty' },
);

/** Answers whether there is a set that could be opened. */
export async function openActiveSet(host: Host, source: string): Promise<boolean> {
  log.info(`Open stickers active set command was started. Open source:  ${source}.`);
  // 'none' stands for a finished load without a set, as distinct from a `busy` that gives nothing.
  // Both are answered with false.
  const loaded = await busy(host, async (me) => (await loadActiveSet(me)) ?? 'none');
  if (!loaded || loaded === 'none') return false;
  // Waits until the popup is closed, so true reaches the caller only after the player has left the
  // set.
  await host.show(StickersAlbumSet, loaded);
  return true;
}
