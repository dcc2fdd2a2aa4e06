/** A card of an old album in the hand: what is told of it, how to get it, and a spare copy for a friend. */

import { popup } from '../../../framework/popups/popup.ts';
import { dressScrollBar, scrollBarViews } from '../../../framework/views/scroll-bar.ts';
import { button, closes, holder, label, scrollBar, states } from '../../../framework/views/view.ts';
import { isServed } from '../../../runtime/bus.ts';
import { plural, words } from '../../../runtime/words.ts';
import { GiftCoupons } from '../../social/gifts/api.ts';
import { followAceTooltip, hasAceFilm } from './ace-tooltip.ts';
import { type Card, sparesOf } from './album.ts';
import { trackBigCardInfoClicked } from './analytics.ts';
import { showAsk } from './ask-button.ts';
import { canAskFor } from './asks.ts';
import { drawBigCard } from './card-view.ts';
import { leafThrough } from './leafing.ts';

/** Where cards come from, one after the other. Those that nobody may give away come in fewer ways. */
const ways = { tradable: ['ShowPacks', 'ShowFriends', 'ShowClan'], untradable: ['ShowPacks', 'ShowMissions'] } as const;
const isTradable = ({ tradingChannels }: Card) => tradingChannels.length > 0;

/** What lies in the place of the card: its picture, its story, or a way to get it. */
type Face = 'card' | 'information' | 'ways';

interface BigCard {
  readonly cards: readonly Card[];
  readonly cardId: number;
  /** Friends may get spare cards of this album. */
  readonly canGive: boolean;
}

export const BigCardPopup = popup(
  'Collectibles/BigCard/sceneSimpleBigCard.object',
  {
    bigCard: states('bigCard', 'BigCardFadeIn'),
    face: states(
      'bigCardContainer',
      'ShowBigIcon',
      'ShowBigIconDis',
      'ShowInformation',
      'ShowPacks',
      'ShowFriends',
      'ShowClan',
      'ShowMissions',
    ),
    card: holder('availableCardImage'),
    name: label('nameTxt'),
    information: label('informationTxt'),
    storyBar: scrollBar('storyBar'),
    number: label('numberTxt'),
    arrows: states('arrowBtn', 'ShowBackButton', 'ShowNextButton', 'ShowAllButton', 'HideButtons'),
    back: button('arrowBtnBackCard'),
    next: button('arrowBtnNextCard'),
    left: states('leftBtn', 'ShowInfo', 'ShowHowTo'),
    info: button('infoBtn'),
    howTo: button('howToBtn'),
    send: button('sendBtn'),
    ask: button('askBtn'),
    askText: label('askTxt'),
    underAsk: label('underAskBtnText'),
    tooltip: states('tooltipContainer', 'ShowEmpty', 'ShowDailyLimit', 'ShowRareCard'),
    line1: label('txt_1'),
    line2: label('txt_2'),
    rare: label('rareTxt'),
    ace: states('aceBlueContainer', 'Show', 'Hide'),
    aceTitle: label('aceHowToTitle'),
    aceText: label('aceHowToTxt'),
    learnMore: button('learnMoreBtn'),
    close: closes('closeBtn', 'CLOSE'),
  },
  async (view, { cards, cardId, canGive }: BigCard, host) => {
    const friendsGiftsEnabled = canGive && isServed(host, GiftCoupons.showSendPopup);
    let way = 0;

    const turnTo = (card: Card, face: Face) => {
      const list = ways[isTradable(card) ? 'tradable' : 'untradable'];
      const ownFace = card.isAvailable ? 'ShowBigIcon' : 'ShowBigIconDis';
      view.face.state = face === 'information' ? 'ShowInformation' : face === 'ways' ? list[way]! : ownFace;
      view.number.visible = face === 'card';
      view.name.hidden = card.isAvailable && face === 'card'; // it stands on the card
    };
    const shown = leafThrough(host, view, { cards, cardId }, async (me, card, { isFirst, isLast }) => {
      const { isAvailable, type, rareness } = card;
      const isMissingAce = type === 'ACE' && !isAvailable;
      const isPuzzle = type === 'PUZZLE'; // a piece has no more to tell than its name
      let face: Face = 'card';
      way = 0;
      turnTo(card, face);
      view.tooltip.state = 'ShowEmpty';
      view.name.text = card.name;
      view.information.text = isPuzzle ? '' : card.didYouKnow;
      view.number.hidden = view.info.hidden = view.howTo.hidden = isPuzzle;
      view.number.text = isAvailable ? plural(me, 'card_copies_{0}', card.count) : words(me, 'card_missing');
      view.left.state = isAvailable ? 'ShowInfo' : 'ShowHowTo';
      view.howTo.visible = !isAvailable && !isMissingAce;
      view.send.visible = isAvailable && friendsGiftsEnabled && !isPuzzle;
      view.ace.state = isMissingAce ? 'Show' : 'Hide';
      view.aceTitle.text = words(me, 'collectiblesAceHowToTittle', rareness);
      view.aceText.text = card.howToGet.replaceAll('\\r\\n', '\n');
      view.learnMore.visible = isMissingAce && hasAceFilm(me);
      followAceTooltip(me, view.learnMore);
      view.arrows.state = isFirst && isLast ? 'HideButtons' : isFirst ? 'ShowNextButton' : isLast ? 'ShowBackButton' : 'ShowAllButton';
      me.on(view.info.tapped, () => {
        face = face === 'information' ? 'card' : 'information';
        if (face === 'information') trackBigCardInfoClicked(me, card.id);
        turnTo(card, face);
      });
      // One way after the other, and then the card itself again.
      const lastWay = ways[isTradable(card) ? 'tradable' : 'untradable'].length - 1;
      me.on(view.howTo.tapped, () => {
        [face, way] = face !== 'ways' ? ['ways', 0] : way < lastWay ? ['ways', way + 1] : ['card', 0];
        turnTo(card, face);
      });
      view.card.disposeChildren();
      view.underAsk.visible = !isAvailable && !isMissingAce && canAskFor(me, card);
      await Promise.all([showAsk(me, view, card), drawBigCard(me, view.card, card, { hidesCount: true, hidesName: !isAvailable })]);
    });
    host.start((me) => dressScrollBar(me, view.storyBar, scrollBarViews('Collectibles/Tooltips')));
    view.bigCard.state = 'BigCardFadeIn';

    /** Only a spare copy can go to a friend. What speaks against it is told beside the button. */
    for (;;) {
      await host.next(view.send.tapped);
      const card = shown();
      if (!card.tradingChannels.includes('FRIEND_GIFT')) {
        view.rare.text = words(host, 'card_cannotSend');
        view.tooltip.state = 'ShowRareCard';
      } else if (sparesOf(card) === 0) {
        view.line1.text = words(host, 'glimCards_BigCard_Line1_NoSendMessage');
        view.line2.text = words(host, 'glimCards_BigCard_Line2_NoSendMessage');
        view.tooltip.state = 'ShowDailyLimit';
      } else if ((await host.ask(GiftCoupons.getSendingAvailability, { type: 'GLIM_CARDS' })) > 0) return { send: card };
      else {
        view.line1.text = words(host, 'card_dailyLimit_1');
        view.line2.text = words(host, 'card_dailyLimit_2');
        view.tooltip.state = 'ShowDailyLimit';
      }
    }
  },
  { showing: { fadeCoefficient: 0.9 } },
);
