/** What the party tells when something has gone wrong, or is over. */

import { popup } from '../../../../framework/popups/popup.ts';
import { rulesPage } from '../../../../framework/toolkit/info-pages.ts';
import { closes, counted, holder, states } from '../../../../framework/views/view.ts';
import { type Host, perSession } from '../../../../runtime/host.ts';
import { Category, logger } from '../../../../runtime/log.ts';
import { OwnedList } from '../../../../runtime/observable.ts';
import { words } from '../../../../runtime/words.ts';
import { FeatureInfo, infoPages } from '../../../shared/feature-info/api.ts';
import { ball, disco } from '../theme.ts';

const errorStates = {
  ACTIVATION_FAILED: 'FailedActivation',
  PURCHASE_FAILED: 'FailedPurchase',
  COLLECT_FAILED: 'FailedCollect',
  OFFER_PURCHASE_FAILED: 'FailedOfferPurchase',
  OFFER_COLLECT_FAILED: 'FailedOfferCollect',
} as const;
export type PartyError = keyof typeof errorStates;

export const ErrorPopup = popup(
  'VuzuRorOvaze/Error/sceneError@.object',
  { look: states('errorStates', ...Object.values(errorStates)), ok: counted(closes('okBtn', 'OK')), close: closes('closeBtn', 'OK') },
  (view, what: PartyError) => void (view.look.state = errorStates[what]),
  { assets: 'VuzuRorOvaze' },
);

const AFTER_EXPIRATION_POPUP_SHOWN_DELAY = 4000;
/** Says goodbye, and goes by itself. */
export const ExpirationPopup = popup(
  'VuzuRorOvaze/Expiration/sceneExpiration@.object',
  { chests: holder('expiredChests'), close: closes('closeBtn', 'CLOSE') },
  async (view, { isChestsAvailable }: { isChestsAvailable: boolean }, host) => {
    view.chests.visible = isChestsAvailable;
    await host.delay(AFTER_EXPIRATION_POPUP_SHOWN_DELAY);
    return 'CLOSE' as const;
  },
  { assets: 'VuzuRorOvaze' },
);

const log = logger('MwpInfo', Category.FEATURE);
/** True when it tells by itself how the party is played. */
type InfoHandler = () => boolean;
const infoHandlers = perSession(() => new OwnedList<InfoHandler>());
/** For a view that can tell it, while it lives. */
export const onRequestInfoOpen = (host: Host, handler: InfoHandler): void => host.get(infoHandlers).add(host, handler);

const pagesTag = 'mega_pods_info_pages';
export const partyPages = infoPages(pagesTag, (host) => [
  rulesPage(
    { icon: 'VuzuRorOvaze/InMachineIndication/pod-pink', text: words(host, 'party_ruleBet') },
    { icon: 'ui/clock', text: words(host, 'party_ruleTimer') },
    { icon: ball, text: words(host, 'party_rulePass') },
  ),
]);
export const showPages = (host: Host): Promise<void> =>
  host.ask(FeatureInfo.open, { skinId: 'DefaultV2', title: words(host, 'party_title'), theme: disco, staticAssetsTag: pagesTag });

/** Tells how the party is played, once: a view that can do so itself goes before the pages. */
export async function openInfo(host: Host): Promise<void> {
  let isTaken = false;
  for (const handler of host.get(infoHandlers).value)
    try {
      isTaken = handler() || isTaken;
    } catch (error) {
      log.error('Error in info request handler:', error);
    }
  if (!isTaken) await showPages(host);
}
