import { popup } from '../../../framework/popups/popup.ts';
import { priceParts } from '../../../framework/views/kit-views.ts';
import { button, closes, counted, holder } from '../../../framework/views/view.ts';
import { buy, DEFAULT_OFFER_TRIGGER } from '../../../store/api.ts';
import { getPaymentPageByType } from '../../../store/pages/api.ts';
import { showRewards } from '../../../store/rewards/api.ts';
import { showOptionPrice } from '../../../store/selling/api.ts';
import { noteParts } from '../kit/api.ts';
import type { SmashAheadGame } from './server.ts';

/** Asks whoever wants to stop whether they take what they have. */
export const GrabAndGoPopup = popup(
  'SmashAhead/Popups/sceneGrabAndGo@.object',
  {
    won: holder('rewards'),
    quit: counted(closes('quitBtn', 'QUIT')),
    stay: counted(closes('stayBtn', 'STAY')),
    close: closes('closeBtn', 'STAY'),
  },
  (view, { rewards }: SmashAheadGame, host) => host.start(() => showRewards(host, view.won, rewards)),
);

/** The ogre was behind the stone. He can be paid off, for what the player has won. */
export const VillainPopup = popup(
  'SmashAhead/Popups/sceneVillain@.object',
  { ...priceParts, won: holder('rewards'), keep: counted(button('keepBtn')), quit: counted(closes('quitBtn', 'QUIT')) },
  async (view, { rewards }: SmashAheadGame, host) => {
    host.start(() => showRewards(host, view.won, rewards));
    view.keep.enabled = false;
    const option = (await getPaymentPageByType(host, 'SMASH_AHEAD_KEEP_PLAYING'))?.firstOption;
    if (!option) return undefined;
    await showOptionPrice(host, view, option);
    view.keep.enabled = true;
    return new Promise<'KEEP_PLAYING'>((done) => {
      host.on(view.keep.tapped, async () => {
        const { outcome } = await buy(host, option, { source: 'SMASH_AHEAD_KEEP_PLAYING', popups: 'NO_SUCCESS_POPUP', refill: { GEMS: DEFAULT_OFFER_TRIGGER } }); // prettier-ignore
        if (outcome === 'delivered') done('KEEP_PLAYING');
      });
    });
  },
  { back: false },
);

/** A game that was left in the middle goes on. */
export const RecoveryPopup = popup('SmashAhead/Popups/sceneRecovery.object', noteParts);
/** There is no wall to smash yet. */
export const SimplePopup = popup('SmashAhead/Popups/sceneSimple.object', noteParts);
/** The season is over; what was won by then is paid. */
export const OverPopup = popup('SmashAhead/Popups/sceneOver.object', noteParts);
