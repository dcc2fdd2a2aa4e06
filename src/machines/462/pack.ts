import { meter } from '../../machine/kit/meter.ts';
import { add, move, play, remove, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';

export const moon = 12;
export const scene = 'slot/flyicon/scene.object';
export const pin = 'pin_flyIcon';
/** As many as cells on the reels: "fly_0" and on. */
export const flyNodes = 15;

/** Each moon on the reels sends one up into the sky above the pack, one shortly after the other. */
const rise = (cells: readonly string[]): Step<Slot> => [
  add(scene),
  par(
    ...cells.map((cell, i) => {
      const node = `${scene}.fly_${i}`;
      return [
        move(node, cell),
        wait(150 * i),
        play(node, 'show'),
        move(node, pin, 560, 0.25),
        par(play(node, 'hide'), play(pin, 'colect'), play('sound_meter', 'play')),
      ];
    }),
  ),
  remove(scene),
];

const bar = meter({
  name: 'pack',
  perBet: true,
  icons: [moon],
  prizes: { 40: { bonus: 'moonrise' } },
  reach: rise,
  moveMs: 400,
  whenFull: [play('finish_meter', 'play'), set('wolf', 'howl'), play('sound_vo', 'play')],
});

export const pack = { ...bar, brings: { ...bar.brings, pictures: { [moon]: 'moon' } } };
