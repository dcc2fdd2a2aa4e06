import { apart, container, forever, full, on, par, sound, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { confetti } from '../../framework/look/particles.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import type { Look } from '../../machine/look/parts.ts';
import { amount, mainButton } from '../../machine/look/popups.ts';
import { promoScenes } from './machine.ts';

interface Letter {
  readonly title: string;
  readonly isPromotion?: boolean;
  readonly button: SourceNode;
}

/** The dove brings an envelope. It opens, and the letter rises out of it. */
const letter = ({ title, isPromotion = false, button }: Letter, ...words: SourceNode[]): SourceNode => {
  const [paper, envelope] = isPromotion ? ['301/paper-rose', '301/envelope-rose'] : ['301/paper', '301/envelope'];
  return container(
    {
      size: [660, 520],
      fit: 0.94,
      states: {
        show: [
          sound('popup-open'),
          to({ alpha: [0, 1] }, 120),
          par(
            on('dove', to({ x: [-620, 0], y: [-260, 0] }, 520)),
            on('envelope', to({ x: [-620, 0], y: [-260, 0] }, 520)),
            on('letter', to({ alpha: 0 })),
          ),
          par(
            on('letter', par(to({ alpha: 1 }, 60), to({ y: [210, 0], scaleY: [0.3, 1] }, 420, 'spring'))),
            on('button', [wait(260), to({ scale: [0, 1] }, 260, 'spring')]),
          ),
        ],
        hide: [sound('popup-close'), par(to({ scale: 0.85 }, 160, 'in'), to({ alpha: 0 }, 160, 'in'))],
      },
    },
    rays(1300, isPromotion ? '#ff9ac0' : '#f0d8ff', { alpha: 0.5 }),
    isPromotion && confetti({ y: -200 }),
    sprite(envelope, { id: 'envelope', at: 'bottom', y: 40, size: [600, 300] }),
    container(
      { id: 'letter', at: 'top', size: [560, 420] },
      sprite(paper, { size: full }),
      text(title, 'title', { at: 'top', y: 24, size: [470, 60], fontSize: 44 }),
      words,
    ),
    sprite('301/dove', { id: 'dove', at: 'top right', x: 46, y: -64, size: [190, 190] }),
    isPromotion && hearts(),
    container({ id: 'button', at: 'bottom', y: 6, size: ['100%', 84] }, button),
  );
};

const hearts = (): SourceNode =>
  container(
    {
      states: { beat: forever(apart(140, ...[0, 1, 2, 3].map((i) => on(`heart_${i}`, to({ scale: 1.2 }, 220), to({ scale: 1 }, 260))))) },
      state: 'beat',
    },
    [-290, -250, 250, 290].map((x, i) =>
      sprite('301/heart', { id: `heart_${i}`, x, y: i % 3 ? 150 : 70, size: [74, 74], angle: i * 9 - 13 }),
    ),
  );

const spins = (caption: string): SourceNode[] => [
  halo(280, '#ffffff', { y: -4 }),
  text('', 'shout', { id: 'txt_freeSpins', y: -8, size: [280, 170], fontSize: 154 }),
  text(caption, 'title', { at: 'bottom', y: -66, size: [470, 48], fontSize: 40 }),
];

const summary: SourceNode[] = [
  text('', 'title', { id: 'txt_freeSpins', at: 'top', x: -110, y: 92, size: [120, 60], fontSize: 52 }),
  text('machine_free_spins', 'title', { at: 'top', x: 60, y: 100, size: [230, 44], fontSize: 32 }),
  text('machine_total_win', 'title', { y: -20, size: [420, 40], fontSize: 32 }),
  amount({ y: 54, size: [490, 100] }, 70),
];

const start = () => mainButton('btn_start', { y: 0 });
const back = () => mainButton('btn_backToGame', { y: 0 });

export const look: Look = () => ({
  scenes: {
    'slot/popups/freespins/start@.object': letter({ title: 'machine_letter_for_you', button: start() }, ...spins('machine_free_spins')),
    'slot/popups/freespins/retrigger.object': letter(
      { title: 'machine_another_letter', button: start() },
      ...spins('machine_more_free_spins'),
    ),
    'slot/popups/freespins/win@.object': letter({ title: 'machine_well_done', button: back() }, ...summary),
    [promoScenes.start]: letter({ title: 'machine_love_letter', isPromotion: true, button: start() }, ...spins('machine_free_spins')),
    [promoScenes.retrigger]: letter(
      { title: 'machine_another_letter', isPromotion: true, button: start() },
      ...spins('machine_more_free_spins'),
    ),
    [promoScenes.win]: letter({ title: 'machine_with_love', isPromotion: true, button: back() }, ...summary),
  },
});
