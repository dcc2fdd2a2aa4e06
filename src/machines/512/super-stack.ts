import { areaOf, keyOf, type Spin } from '../../machine/answer.ts';
import { multiplierScene, superStacksIn } from '../../machine/kit/super-stacks.ts';
import { feature } from '../../machine/machine.ts';
import { add, play, playSound, removeAll, set, stopSound, setText } from '../../machine/screen.ts';

export const stackIcons = [2, 3, 4, 5, 6, 7, 8, 9, 10, 11];
export const holder = 'holder_superStack';
export const stackScene = (icon: number) => `slot/popups/superStack/icon_${icon}/scene.object`;
export const stackSounds = 'slot/sounds/superStack/scene.object';
const [badge, sounds] = ['SuperStackMultiplier', 'SuperStackSounds'];
const lowFrom = 8;
export const soundOf = (icon: number) => (icon >= lowFrom ? 'sound_low' : 'sound_high');

const clear = () => removeAll('SuperStack');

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
      const stack = `SuperStackIcon${iconId}`;
      const sound = `${sounds}.${soundOf(iconId)}`;
      return [
        add(stackSounds, { as: sounds, holder }),
        add(stackScene(iconId), { as: stack, on, holder }),
        isMultiplied && [add(multiplierScene, { as: badge, on, holder }), setText(`${badge}.txt_multiplier`, `x${multiplier}`)],
        playSound(sound),
        winning.map((cell) => set(cell, 'repeated')),
        isMultiplied && set(`${badge}.multiplier`, `show_${size}`),
        play(`${stack}.icon`, size),
        winning.map((cell) => set(cell, 'default')),
        stopSound(sound),
        clear(),
      ];
    },
    beginMakeRequestEntering: clear,
  },
  rules: {
    superStacks: {
      icons: stackIcons,
      multipliers: [1, 2, 3],
      scene: stackScene,
    },
  },
});
