import { popup } from '../../../framework/popups/popup.ts';
import { priceParts } from '../../../framework/views/kit-views.ts';
import { button, closes, counted, holder } from '../../../framework/views/view.ts';
import { buy, DEFAULT_OFFER_TRIGGER, deliveries } from '../../../store/api.ts';
import { getPaymentPageByType } from '../../../store/pages/api.ts';
import { showOptionPrice } from '../../../store/selling/api.ts';
import { noteParts } from '../kit/api.ts';
import { showWon } from './rewards.ts';
import { SmashAheadChanged, type SmashAheadGame, SmashAheadServer } from './server.ts';

/** Asks whoever wants to stop whether they take what they have. */
export const GrabAndGoPopup = popup(
  'SmashAhead/Popups/sceneGrabAndGo@.object',
  {
    won: holder('rewards'),
    quit: counted(closes('quitBtn', 'QUIT')),
    stay: counted(closes('stayBtn', 'STAY')),
    close: closes('closeBtn', 'STAY'),
  },
  (view, { rewards }: SmashAheadGame, host) => host.start(() => showWon(host, view.won, rewards)),
);

/** The ogre was behind the stone. He can be paid off, for what the player has won. */
export const VillainPopup = popup(
  'SmashAhead/Popups/sceneVillain@.object',
  { ...priceParts, won: holder('rewards'), keep: counted(button('keepBtn')), quit: counted(closes('quitBtn', 'QUIT')) },
  async (view, { gameUid, activeLevel, rewards }: SmashAheadGame, host) => {
    host.start(() => showWon(host, view.won, rewards));
    view.keep.enabled = false;
    const isPaid = new Promise<'KEEP_PLAYING'>((done) => {
      let isBuying = false;
      /** The store may deliver late. */
      const lookForOgre = async () => {
        if (isBuying) return;
        const { game } = await host.ask(SmashAheadServer.getGame, { gameUid });
        if (game && !game.isEndGame && !isBuying) done('KEEP_PLAYING');
      };
      // The games of the player stay the same when he goes, so what counts is that the server speaks of them.
      host.on(SmashAheadChanged, lookForOgre);
      host.on(deliveries('SMASH_AHEAD_KEEP_PLAYING'), lookForOgre);
      host.start(lookForOgre); // paid while the stones were being laid
      host.on(view.keep.tapped, async () => {
        isBuying = true;
        const { outcome } = await buy(host, option!, {
          source: 'SMASH_AHEAD_KEEP_PLAYING',
          what: `ogre ${gameUid} ${activeLevel}`, // another one must be paid for himself
          popups: 'NO_SUCCESS_POPUP',
          refill: { GEMS: DEFAULT_OFFER_TRIGGER },
        });
        isBuying = false;
        return outcome === 'delivered' ? done('KEEP_PLAYING') : outcome === 'pending' && lookForOgre();
      });
    });
    const option = (await getPaymentPageByType(host, 'SMASH_AHEAD_KEEP_PLAYING'))?.firstOption;
    if (option) {
      await showOptionPrice(host, view, option);
      view.keep.enabled = true;
    }
    return isPaid;
  },
  { back: false },
);

/** A game that was left in the middle goes on. */
export const RecoveryPopup = popup('SmashAhead/Popups/sceneRecovery.object', noteParts);
/** There is no wall to smash yet. */
export const SimplePopup = popup('SmashAhead/Popups/sceneSimple.object', noteParts);
/** A wall has been found, and the hall of fame isn't there to tell. */
export const FoundPopup = popup('SmashAhead/Popups/sceneFound.object', noteParts);
/** The season is over; what was won by then is paid. */
export const OverPopup = popup('SmashAhead/Popups/sceneOver.object', noteParts);
