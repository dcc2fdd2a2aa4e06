import { apart, container, forever, on, par, repeat, sound, type SourceNode, sprite, text, to } from '../../engine/scenes/source.ts';
import { confetti } from '../../framework/look/particles.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { likeSymbol, type Look } from '../../machine/look/parts.ts';
import { amount, line, mainButton, pair, present } from '../../machine/look/popups.ts';
import { coreScenes } from '../../machine/presentation.ts';
import { armed, promoStart, promoSummary, scatter } from './machine.ts';

const arms = [0, 1, 2, 3, 4, 5, 6, 7];
const wave = (i: number, ms: number) =>
  on(
    `arm_${i}`,
    to({ angle: 45 * i + 14 }, ms, 'linear'),
    to({ angle: 45 * i - 14 }, 2 * ms, 'linear'),
    to({ angle: 45 * i }, ms, 'linear'),
  );
const reach = (scale: number, ms: number) => arms.map((i) => on(`arm_${i}`, to({ scaleY: scale }, ms, scale ? 'spring' : 'in')));

/** All that its arms do is one animation. */
const withArms = (icon: number): SourceNode =>
  container(
    {
      id: `icon_${icon}`,
      states: {
        win: [
          sound('scatter-1', 0.6),
          par(apart(25, ...reach(1, 300)), on('body', to({ scale: 1.14 }, 260, 'spring'))),
          par(...arms.map((i) => wave(i, 110))),
          par(...reach(0, 180), on('body', to({ scale: 1 }, 180))),
        ],
        antisipation: forever(
          par(...reach(0.9, 160), on('body', repeat(2, to({ angle: -5 }, 60), to({ angle: 5 }, 60)), to({ angle: 0 }, 60))),
          par(...reach(0.7, 200)),
        ),
      },
    },
    container(
      likeSymbol,
      halo(190, '#c8a8ff', { alpha: 0.5 }),
      arms.map((i) =>
        container({ id: `arm_${i}`, angle: 45 * i, size: [0, 0] }, sprite('647/arm', { y: -76, size: [44, 88], pivot: 'bottom' })),
      ),
      sprite(`symbols/647-${icon === scatter ? 'scatter' : 1}`, { id: 'body' }),
    ),
  );

const party = (button: SourceNode, title: string, ...more: SourceNode[]): SourceNode =>
  present(
    '647',
    title,
    button,
    rays(640, '#ff8af0', { alpha: 0.6 }),
    more,
    pair('647-1', { x: 232, y: -30 }),
    [-1, 1].map((side) => sprite('647/bow', { x: side * 232, y: -112, scale: 1.1 })),
    confetti({ y: 120 }),
  );

export const look: Look = () => ({
  scenes: {
    [coreScenes.icons]: container({}, armed.map(withArms)),
    [promoStart]: party(
      mainButton('btn_start'),
      'machine_party',
      line('machine_you_won'),
      text('', 'shout', { id: 'txt_freeSpins', size: [260, 200], y: -50, fontSize: 170 }),
      line('machine_free_spins', { at: 'bottom', y: -64, fontSize: 46, size: ['100%', 54] }),
    ),
    [promoSummary]: party(
      mainButton('btn_backToGame'),
      'machine_well_done',
      line('machine_free_spins', { y: 6, fontSize: 34, size: [300, 44] }),
      text('', 'title', { id: 'txt_freeSpins', at: 'top', y: 44, size: [200, 84], fontSize: 72 }),
      line('machine_total_win', { at: 'middle', y: -2, fontSize: 34, size: [300, 44] }),
      amount({ y: 74, size: [520, 100] }, 72),
    ),
  },
});
