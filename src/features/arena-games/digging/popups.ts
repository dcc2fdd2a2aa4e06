import { popup } from '../../../framework/popups/popup.ts';
import { closes, counted, holder, label } from '../../../framework/views/view.ts';
import { showRewards, type Sku } from '../../../store/rewards/api.ts';

const scenes = { board: 'Arena/sceneBoardWin', things: 'Arena/sceneThingsWin', night: 'BonusArena/sceneBonusCompleteReward' } as const;

export const WinPopup = popup(
  ({ kind }: { readonly kind: keyof typeof scenes; readonly skus: readonly Sku[] }) => `DiggingDog/${scenes[kind]}.object`,
  { skus: holder('skus'), collect: counted(closes('collectBtn', 'COLLECT')) },
  async (view, { skus }, host) => {
    await showRewards(host, view.skus, skus);
  },
);
WinPopup.example = { kind: 'board', skus: [] };

export const InactivePopup = popup('DiggingDog/InactivePopup/sceneInactive.object', {
  line: label('lineTxt'),
  ok: counted(closes('okBtn', 'OK')),
  close: counted(closes('closeBtn', 'CLOSE')),
});
