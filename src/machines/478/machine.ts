import type { Spin } from '../../machine/answer.ts';
import { keyOf } from '../../machine/answer.ts';
import { delayedJackpot } from '../../machine/kit/delayed-jackpot.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { iconRespins } from '../../machine/kit/icon-respins.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { framesIn, repeatWin, repeatWinsOf } from '../../machine/kit/repeat-win.ts';
import { machine } from '../../machine/machine.ts';
import type { Marker } from '../../machine/presentation.ts';
import type { Slot } from '../../machine/slot.ts';
import { ITextResolver } from '../../runtime/words.ts';
import { coinGrab, lastShellInRow, shell } from './coin-grab.ts';
import { fastCash, inShort } from './fast-cash.ts';
import { snailStickyIcons } from './sticky-icons.ts';

const [frame, background] = [16, 17];
const repeatWinProgressive = 1;
const symbolSize = { width: 146, height: 134 };

/** Symbols of the free spins that come in a wreath pay the repeat win. */
const onFramed =
  (picture: string): Marker =>
  (_icon, cell, { spin, random }) => {
    const isFramed = cell ? framesIn(spin).includes(keyOf(cell)) : spin.next === 'freeSpin' && random.chance(0.05);
    return isFramed ? { picture, at: 'middle', size: symbolSize } : undefined;
  };

/** In the text's own font, a "#" is the coin that stands before an amount, and translators write it as "Q". */
export const repeatWinText = (template: string, amount: number): string => template.replaceAll('Q', '#').replace('{0}', inShort(amount));

const repeat = repeatWin({ icon: frame, frame: 100, source: repeatWinProgressive, scene: false, format: inShort });
const tiers = { minor: 25, major: 100, grand: 1000 } as const;
const inFreeSpins = ({ freeSpins }: Spin) => freeSpins.total > 0;

/** A snail that crawls along with every spin makes the shells more valuable, until respins collect them. */
export const m478 = machine(478, {
  progressives: [1, 2],
  pictures: { [shell]: 'shell', [frame]: 'leaf-in-wreath', [background]: 'glow' },
  marks: { background: onFramed('symbols/478-glow'), frame: onFramed('symbols/478-wreath') },
  panel: { welcome: 'machine_lines_and_feature' },
  features: {
    fastCash,
    snailStickyIcons,
    iconRespins: iconRespins({ icon: shell, needs: 6 }),
    delayedJackpot: delayedJackpot({ needs: { minor: 9, major: 12, grand: 15 } }),
    coinGrab,
    lastShellInRow,
    jackpots: jackpots(tiers, {
      fallsByLuck: false,
      key: 'unhurriedSnail',
      ids: { minor: 1, major: 2, grand: 3 },
      scene: (tier) => `slot/popups/jackpotWin/coinGrab/${tier}.object`,
      sceneFor: (tier, spin) => (inFreeSpins(spin) ? `slot/popups/jackpotWin/freespins/${tier}.object` : undefined),
    }),
    freeSpins: freeSpins({
      startTexts: (spin, { host }: Slot) => ({
        repeat_win: repeatWinText(
          host.get(ITextResolver).getString('UnhurriedSnail_RepeatWinAmountFreeSpinsDialogueTemplate'),
          repeatWinsOf(spin, repeatWinProgressive)[0]!,
        ),
      }),
    }),
    repeatWin: { ...repeat, respinsBegin: repeat.update, respinsRestore: repeat.update, respinsEntered: repeat.update },
    megaWin: megaWin(),
  },
});
