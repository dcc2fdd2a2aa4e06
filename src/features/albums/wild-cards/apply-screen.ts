/** The player looks through the album, and takes the card that their wild card becomes. */

import { GenericErrorPopup } from '../../../framework/popups/generic-error.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { showTimer, timerParts } from '../../../framework/views/kit-views.ts';
import { rows } from '../../../framework/views/rows.ts';
import { dressScrollBar, scrollBarViews } from '../../../framework/views/scroll-bar.ts';
import { button, holder, label, list, picture, scrollBar, states } from '../../../framework/views/view.ts';
import { at } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { Signal } from '../../../runtime/signal.ts';
import { words } from '../../../runtime/words.ts';
import type { Card } from '../glim-cards/api.ts';
import { drawBigCard, showCardState, showSmallCard, SmallCard } from '../glim-cards/kit/api.ts';
import { type ActiveWildCard, wildCardPicture, WildCards } from './api.ts';
import { appliedId, type CardFilter, filterFor, hasFusion, offeredCard, type OfferedCards, shownCards } from './card-filter.ts';
import { closeCheck, ConfirmPopup } from './popups.ts';
import { WildCardsSettings } from './wild-cards.ts';

export interface Choice extends OfferedCards {
  readonly wildCard: ActiveWildCard;
  readonly albumId: number;
}

export const applyTutorial = 'wild-card-apply-tutorial';
/** The list comes to rest before the owl speaks. */
const pause = { fade: 0.001, keepFade: true, run: (host: Host) => host.delay(1000) } as const;

export const WildCardApplyScreen = popup(
  'WildCard/ApplyScreen/sceneWildCardApplyPopup@.object',
  {
    ...timerParts,
    cards: list('wildCardsList'),
    bar: scrollBar('wildCardsBar'),
    empty: label('noCardsTxt'),
    preview: picture('previewImage', 'fit'),
    previewCard: holder('previewCard'),
    chosen: label('chosenTxt'),
    tabs: holder('albumModeTabs'),
    regularTab: button('regularTabBtn'),
    fusionTab: button('fusionTabBtn'),
    tab: states('albumMode', 'regular', 'fusion'),
    showMissing: button('showMissingBtn'),
    missingBox: states('showMissingBox', 'off', 'on'),
    hideFused: button('hideFusedBtn'),
    fusedBox: states('hideFusedBox', 'off', 'on'),
    add: button('addToMyAlbumBtn'),
    close: button('closeBtn'),
  },
  async (view, choice: Choice, host) => {
    const settings = host.get(WildCardsSettings);
    const isVisibleFusionTab = hasFusion(choice);
    let showsMissing = settings.WildCardsApplyScreenCardsFilterCheckboxState;
    let hidesFused = true;
    const filterOf = (tab: 'regular' | 'fusion') => filterFor(tab, { showsMissing, hidesFused, isVisibleFusionTab });
    let filter: CardFilter = filterOf('regular');
    let selected: Card | undefined;
    let previewing: Host | undefined;

    const shown = rows(host, view.cards, SmallCard, (item, card: Card, me) => {
      showSmallCard(me, item, offeredCard(card, filter));
      showCardState(item, card.id === selected?.id ? 'SHADOW' : 'UP');
    });
    const preview = async () => {
      previewing?.end();
      const me = (previewing = host.child());
      view.preview.node.visible = !selected;
      view.chosen.text = selected?.name ?? words(host, 'wild_choose');
      view.add.enabled = selected !== undefined;
      if (!selected) return;
      const root = await drawBigCard(me, view.previewCard, { ...offeredCard(selected, filter), isNew: false, count: 1 });
      me.own(() => root.dispose());
    };
    const show = () => {
      const cards = shownCards(choice, filter);
      if (!cards.some(({ id }) => id === selected?.id)) selected = undefined;
      const isFusion = filter.mode === 'fusion';
      view.tab.state = isFusion ? 'fusion' : 'regular';
      view.showMissing.visible = !isFusion;
      view.hideFused.visible = isFusion;
      view.missingBox.state = showsMissing ? 'on' : 'off';
      view.fusedBox.state = hidesFused ? 'on' : 'off';
      view.empty.visible = cards.length === 0;
      shown.show(cards);
      host.start(preview);
    };
    const choose = (next: CardFilter) => {
      filter = next;
      show();
    };

    host.on(view.regularTab.tapped, () => choose(filterOf('regular')));
    host.on(view.fusionTab.tapped, () => choose(filterOf('fusion')));
    host.on(view.showMissing.tapped, () => {
      settings.WildCardsApplyScreenCardsFilterCheckboxState = showsMissing = !showsMissing;
      choose(filterOf('regular'));
    });
    host.on(view.hideFused.tapped, () => {
      hidesFused = !hidesFused;
      choose(filterOf('fusion'));
    });
    host.on(shown.tapped, ([, card]) => {
      selected = card;
      show();
    });
    view.preview.picture = wildCardPicture(choice.wildCard);
    view.tabs.visible = isVisibleFusionTab;
    host.start((me) => dressScrollBar(me, view.bar, scrollBarViews('WildCard/ApplyScreen')));
    showTimer(host, view, choice.wildCard.expiration);
    show();
    host.publish(WildCards.applyScreenOpened);
    host.start((me) =>
      tutorial(me, applyTutorial, 'Local', [
        pause,
        { text: words(me, 'wild_tutorial_choose'), highlight: ['wildCardsList'] },
        { text: words(me, 'wild_tutorial_add'), finger: 'addToMyAlbumBtn' },
      ]),
    );

    const done = new Signal<{ readonly cardId: number } | 'CLOSE'>();
    host.on(view.close.tapped, async () => (await closeCheck(host, choice.wildCard)) === 'CLOSE' && done.emit('CLOSE'));
    host.on(view.add.tapped, async () => {
      const [card, as] = [selected, filter];
      if (!card) return;
      const answer = await host.show(ConfirmPopup, offeredCard(card, as));
      if (answer === 'YES') done.emit({ cardId: appliedId(card, as) });
      else if (answer === undefined) await host.show(GenericErrorPopup, {}); // it could not be shown
    });
    const [what, result] = await host.choice({ done, late: at(choice.wildCard.expiration) });
    return what === 'done' ? result : 'EXPIRED';
  },
  { assets: 'WildCard/ApplyScreen', showing: 'empty', back: false },
);
