import { isIn } from '../../framework/feature.ts';
import { popup } from '../../framework/popups/popup.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { closes, label, picture } from '../../framework/views/view.ts';
import { answer } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { shared } from '../../runtime/turns.ts';
import { wallet } from '../../runtime/wallet.ts';
import { ITextResolver, words } from '../../runtime/words.ts';
import { UnlockFeature, unlockFeatures } from './api.ts';
import type { UnlockState } from './server.ts';

export const UnlockedPopup = popup(
  'UnlockFeature/sceneUnlockFeature@.object',
  { picture: picture('featureHolder', 'fit'), name: label('featureTxt'), level: label('levelTxt'), ok: closes('okBtn', 'OK') },
  (view, { feature, title, unlockLevelId, picture }: UnlockState, host) => {
    view.picture.picture = picture;
    view.name.text = host.get(ITextResolver).find?.(title) ?? (title || feature);
    view.level.text = words(host, 'unlock_reached', unlockLevelId);
  },
);
UnlockedPopup.example = { feature: 'CLANS', unlockLevelId: 10, isShown: false, title: 'Clans', picture: 'ui/shield' };

/** In machines, tells the player of each feature that their level has opened. */
export function announceUnlocks(host: Host): void {
  const [features, purse] = [host.get(unlockFeatures), host.get(wallet)];
  const next = () => features.getUnlockFeatureToShow(purse.status.level);
  const announce = shared(host, (me) =>
    interrupt(me, { rank: 'news', in: ['GAME'] }, async (shown) => {
      for (let state = next(); state; state = next()) {
        features.updateUnlockFeatureState(state.feature, true);
        await shown.show(UnlockedPopup, state);
      }
    }),
  );
  const check = () => {
    if (next() && isIn(host, 'GAME')) host.start(announce);
  };
  host.on(purse.changed, check);
  answer(UnlockFeature, { subscribe: check, init: () => features.initUnlockFeaturesData() })(host);
}
