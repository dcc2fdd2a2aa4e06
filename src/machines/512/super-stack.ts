import { areaOf, keyOf, type Spin } from '../../machine/answer.ts';
import { multiplierScene, superStacksIn } from '../../machine/kit/super-stacks.ts';
import { feature } from '../../machine/machine.ts';
import { add, play, playSound, remove, removeAll, set, stopSound, text } from '../../machine/screen.ts';
import { par } from '../../runtime/steps.ts';

const icons = [2, 3, 4, 5, 6, 7, 8, 9, 10, 11];
export const holder = 'holder_superStack';
export const stackScene = (icon: number) => `slot/popups/superStack/icon_${icon}/scene.object`;
const [stack, badge] = ['superStackIcon', 'superStackMultiplier'];
const lowFrom = 8;
export const soundOf = (icon: number) => (icon >= lowFrom ? 'sound_low' : 'sound_high');

const clear = () => [['sound_low', 'sound_high'].map(stopSound), removeAll('superStack')];

/** Before the lines pay, a symbol that fills whole reels stands out, with what it multiplies its wins by. */
export const superStack = feature({
  model: (spin: Spin) => {
    const [told] = superStacksIn(spin, []); // only what the server names
    if (!told) return undefined;
    const width = new Set(told.cells.map(({ reel }) => reel)).size;
    const cells = new Set(told.cells.map(keyOf));
    const winning = spin.lines.flatMap(({ positions }) => (positions.some((cell) => cells.has(cell)) ? positions : []));
    return { ...told, on: areaOf(told.cells), size: `${told.cells.length / width}x${width}`, winning: [...new Set(winning)] };
  },
  play: {
    beforeWinLines: (superStack) => {
      if (!superStack) return undefined;
      const { iconId, multiplier, on, size, winning } = superStack;
      const isMultiplied = multiplier > 1;
      return [
        add(stackScene(iconId), { as: stack, on, holder }),
        isMultiplied && [add(multiplierScene, { as: badge, on, holder }), text(`${badge}.txt_multiplier`, `x${multiplier}`)],
        playSound(soundOf(iconId)),
        winning.map((cell) => set(cell, 'repeated')),
        isMultiplied && set(badge, `show_${size}`),
        play(stack, size),
        par(...winning.map((cell) => set(cell, 'default')), stopSound(soundOf(iconId))),
        remove(stack),
        isMultiplied && remove(badge),
      ];
    },
    beginMakeRequestEntering: clear,
  },
  rules: {
    superStacks: {
      icons,
      multipliers: [1, 2, 3],
      scene: stackScene,
      state: ({ width, height }) => `${height}x${width}`,
    },
  },
});
