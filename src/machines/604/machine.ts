import { buy } from '../../machine/kit/buy.ts';
import { grabGoesOn } from '../../machine/kit/coin-grab-model.ts';
import { coinGrab } from '../../machine/kit/coin-grab.ts';
import { firstTimePopup } from '../../machine/kit/first-time-popup.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { musicWhileSpinning } from '../../machine/kit/sounds.ts';
import { jackpotIcons } from '../../machine/kit/stops.ts';
import { mixed } from '../../machine/kit/strips.ts';
import { machine } from '../../machine/machine.ts';
import { tooltip } from '../../machine/screen.ts';
import { winWithoutJackpots } from '../../machine/steps/win-lines.ts';
import { picturesByKind } from '../../machine/symbols.ts';
import { board, boardStrips, chip, dimmed, dimStops, emptyIcon, iconOfJackpot, paying } from './board.ts';
import { boxTexts, cargo, startTexts } from './cargo.ts';
import { initialFakeReels, mysteryIcon } from './fake-reels.ts';
import { keyIcon, keys } from './keys.ts';
import { mapButton, openMap } from './progress-map.ts';
import { cargoIcons, isBoxOffered, scatterIcons } from './train.ts';

const wild = 1;
const tiers = { minor: 25, major: 100, grand: 1000 } as const;

export const boxScene = 'slot/popups/coinGrabBuyFeature/scene.object';
export const boxTip = 'slot/tooltip/scene.object';
const mysteryBox = buy({ name: 'mysteryBox', bets: 29, deal: 'train', scene: boxScene, texts: boxTexts });
const { btn_mysteryBox: offerBox } = mysteryBox.features!['mysteryBox']!.brings!.buttons!;

/** Wagons are loaded from spin to spin. Three of them on the reels stop the train, and its chips are won on a board of its own. */
export const m604 = machine(604, mysteryBox, {
  fields: [
    { reels: 5, rows: 3, initialFakeReels },
    {
      reels: 5,
      rows: 3,
      independent: true,
      paysNothing: true,
      pace: { spinStartDelay: 10, spinStopDelay: 10 },
      iconHolders: { reelIcon_0: [0, 3, 6, 9, 12], reelIcon_1: [1, 4, 7, 10, 13], reelIcon_2: [2, 5, 8, 11, 14] }, // by row
    },
  ],
  icons: { wild, scatter: scatterIcons[0]!, paying },
  scatterIcons,
  emptyIconId: emptyIcon,
  pictures: { [keyIcon]: 'key', ...picturesByKind(iconOfJackpot) },
  dimmed,
  anticipation: [],
  drawOrder: [
    { icons: [cargoIcons.chipValue, ...scatterIcons], by: 'invertYandX' },
    { icons: [wild], by: 'YandX' },
  ],
  strips: [mixed([mysteryIcon], scatterIcons), boardStrips],
  stops: [jackpotIcons(iconOfJackpot), dimStops],
  winLineOptions: {
    iconIdSoundMapping: Object.fromEntries(paying.map((icon) => [icon, icon < 7 ? 1 : 7])),
    winLineFrameIdToIconIdsMapping: { empty_frame: [...scatterIcons, wild] },
  },
  panel: { messages: Array.from({ length: 9 }, (_, i) => `machine_rails_message_${i}`) },
  popups: { [boxScene]: { backBtn: 'btn_NotNow' } },
  holdsWin: grabGoesOn,
  names: { btn_start: 'btn_backToGame', btn_close: 'btn_NotNow', btn_ok: 'btn_buy', 'txt_jackpot_*': 'txt_*' },
  buttons: {
    [mapButton]: openMap,
    btn_mysteryBox: ({ spin }) => (isBoxOffered(spin) ? offerBox : tooltip(boxTip, { on: 'btn_mysteryBox', ms: 2000 })),
  },
  features: {
    firstTimePopup: firstTimePopup({ pages: ['machine_rails_dialog_0', 'machine_rails_dialog_1', 'machine_rails_dialog_2'] }),
    jackpots: jackpots(tiers, {
      scene: (tier) => `slot/popups/jackpotWin/scene_jp_${tier}.object`,
      withCounting: false,
      fallsByLuck: false,
    }),
    coinGrab: coinGrab({
      icon: chip,
      asPrize: true,
      field: board,
      blank: emptyIcon,
      values: [1, 2, 3, 5],
      jackpots: tiers,
      extras: { key: { icon: keyIcon } },
      start: 'slot/popups/coinGrabStart/scene.object',
      startTexts,
      end: 'slot/popups/coinGrabEnd/scene.object',
    }),
    cargo,
    keys,
    musicWhileSpinning,
    megaWin: megaWin(undefined, (spin) => (spin.was === 'respin' && grabGoesOn(spin) ? 0 : winWithoutJackpots(spin))), // the safe has a show of its own
  },
});
