import { popup } from '../../../framework/popups/popup.ts';
import { closes, counted, holder, label } from '../../../framework/views/view.ts';
import { after } from '../../../runtime/signal.ts';
import { showRewards, type Sku } from '../../../store/rewards/api.ts';

/** Each with its scene, and the smaller one that leaves the reels in sight. */
const scenes = {
  ship: ['ShipWinPopup/sceneShipWin', 'ShipWinPopup/sceneShipWin'],
  jackpot: ['Popups/JackpotsWin/sceneJackpotsWin', 'JackPotsWin/sceneJackpotsWin'],
  charm: ['LuckyCharmPopup/sceneLuckyCharm', 'LuckyCharmPopup/sceneLuckyCharm'],
  board: ['BoardWinPopup/sceneBoardWin', 'RewardPopup/sceneBoardWin'],
  cycle: ['CycleWinPopup/sceneCycleWin', undefined],
} as const;
export type WinKind = keyof typeof scenes;

interface Win {
  readonly kind: WinKind;
  readonly skus: readonly Sku[];
  readonly isBesideReels: boolean;
}
function pathOf({ kind, isBesideReels }: Win): string {
  const [large, small] = scenes[kind];
  return `Tumblefold/${isBesideReels && small ? `MSP/Minimized/${small}` : large}.object`;
}

/** Small wins wait for nobody. */
const patienceMs = { ship: 2600, charm: 2600, jackpot: 6000, board: Infinity, cycle: Infinity } as const;

export const WinPopup = popup(
  pathOf,
  { skus: holder('skus'), collect: counted(closes('collectBtn', 'COLLECT')) },
  async (view, { kind, skus }: Win, host) => {
    await showRewards(host, view.skus, skus);
    const ms = patienceMs[kind];
    if (ms === Infinity) return undefined;
    await host.next(after(ms));
    return 'COLLECT' as const;
  },
);
WinPopup.example = { kind: 'ship', skus: [], isBesideReels: false };

const note = { line: label('lineTxt'), ok: counted(closes('okBtn', 'OK')), close: counted(closes('closeBtn', 'CLOSE')) };
export const InactivePopup = popup('Tumblefold/InactivePopup/sceneInactive.object', note);
export const noteParts = note;
