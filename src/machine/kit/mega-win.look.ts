import { container, forever, on, par, speaker, sprite, type Step, to, visible } from '../../engine/scenes/source.ts';
import { coinShower } from '../../framework/look/particles.ts';
import { glint, rays } from '../../framework/look/parts.ts';
import { stage } from '../../framework/look/popups.ts';
import type { KitLook } from '../look/kit.ts';
import { amount, heaps, pair, quietMoment } from '../look/popups.ts';
import { scene } from './mega-win.ts';

const levels = ['big', 'mega', 'epic'] as const;

/**
 * With each level come a new title, another light, more coins and higher heaps, and the fanfare begins anew with trumpets and more drums.
 * When the whole sum stands already, only the last chord is left of these.
 */
const reaching = (level: number, isCounted: boolean): Step => [
  on('fanfare', to({ playing: !isCounted })),
  on('trumpets', to({ playing: level > 0 && !isCounted })),
  isCounted ? on('lastChord', to({ playing: true })) : [],
  levels.map((name, i) => (i > 0 ? on(`cheer_${name}`, to({ playing: i === level && !isCounted })) : [])),
  levels.map((name, i) => [visible(`title_${name}`, i === level), visible(`light_${name}`, i === level)]),
  levels.map((name, i) => visible(`rain_${name}`, i <= level)),
  par(
    on('flash', to({ alpha: [1, 0] }, 400)),
    on('title', to({ scale: [3, 1] }, 400, 'spring')),
    on('heaps', to({ scale: 1 + 0.14 * level }, 500, 'spring')),
  ),
  on('title', forever(to({ scale: 1.04 }, 500 - 120 * level, 'linear'), to({ scale: 1 }, 500 - 120 * level, 'linear'))),
];

export const megaWin: KitLook<'megaWin'> = (_, theme) => ({
  scenes: {
    [scene]: quietMoment(
      container(
        {
          id: 'level',
          states: {
            ...Object.fromEntries(
              levels.flatMap((name, level) => [
                [name, reaching(level, false)],
                [`${name}_counted`, reaching(level, true)],
              ]),
            ),
            over: [],
          },
        },
        speaker('fanfare', 'big-win'),
        speaker('trumpets', 'trumpets'),
        speaker('lastChord', 'counted-3'),
        levels.slice(1).map((name) => speaker(`cheer_${name}`, `${name}-win`)),
        container({ id: 'light_big' }, stage('red')),
        container({ id: 'light_mega', hidden: true }, stage('blue')),
        container(
          { id: 'light_epic', hidden: true },
          stage('red', rays(2000, '#ffc020', { y: -60, alpha: 1, blend: 'add', turnMs: 9000 })),
        ),
        levels.map((name, level) => coinShower(24, { id: `rain_${name}`, hidden: level > 0 })),
        heaps({ id: 'heaps' }),
        sprite('ui/chest-open', { at: 'bottom', y: -8, size: [200, 200] }),
        pair(`${theme}-1`, { x: 540, y: -110, scale: 1.4 }, { x: 220, y: -400 }),
        container(
          { id: 'title', y: -140, size: [900, 300], fit: 1 },
          levels.map((name) => sprite(`ui/win-${name}`, { id: `title_${name}`, hidden: true })),
          glint(100, { x: -370, y: -30 }, 1600),
          glint(100, { x: 366, y: -30 }, 2300),
          glint(80, { x: 10, y: -120 }, 3000),
        ),
        amount({ y: 84, size: [720, 126], fit: 0.92 }, 98),
        sprite('fx/halo', { id: 'flash', size: ['200%', '200%'], alpha: 0, blend: 'add' }),
      ),
    ),
  },
});
