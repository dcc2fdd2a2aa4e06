import { container, forever, full, on, row, scene, speaker, sprite, text, to, wait } from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { coinShower } from '../../../framework/look/particles.ts';
import { floating, glint, halo, progressBar, rays } from '../../../framework/look/parts.ts';
import { stage } from '../../../framework/look/popups.ts';
import { countMs } from './progress.ts';

/** Until the last chord of "big-win", which falls on the end of the count. */
const fanfareMs = 2400;
const cheer = (name: string) => on(name, to({ playing: true }));
const burst = (x: number, ms: number) =>
  sprite('MegaWin/fireworks', {
    x,
    y: -190,
    size: [190, 190],
    blend: 'add',
    states: { burst: forever(to({ scale: [0.2, 1.2], alpha: [1, 0] }, ms), to({ scale: 0.2 })) },
    state: 'burst',
  });

export default [
  scene(
    'MegaWin/sceneMegaWin@.object',
    container(
      {},
      stage('blue', rays(1900, '#ffe46a', { y: -110, alpha: 0.6 })),
      coinShower(30),
      burst(-420, 1500),
      burst(430, 1900),
      halo(460, '#ffe46a', { y: -170 }),
      sprite('MegaWin/trophy', { y: -170, size: [250, 250], ...floating(8) }),
      glint(90, { x: 80, y: -230 }, 2400),
      text('megaWin_title', 'title', { y: -8, size: [800, 80] }),
      container(
        { states: { play: [cheer('mega-win'), wait(countMs - fanfareMs), ['big-win', 'trumpets', 'epic-win'].map(cheer)] }, state: 'play' },
        ['mega-win', 'big-win', 'trumpets', 'epic-win'].map((name) => speaker(name, name)),
      ),
      text('', 'amount', { id: 'megaWinTxt', y: 84, size: [900, 120], fontSize: 104 }),
      progressBar('greatness', { y: 168, size: [640, 40], colour: 'gold', caption: text('megaWin_great', 'label-small', { size: full }) }),
      row(
        { at: 'bottom', y: -28, gap: 20, size: ['own', 'own'] },
        captionButton('closeBtn', 'megaWin_go', { size: [280, 84] }),
        captionButton('shareBtn', 'megaWin_share', { colour: 'blue', size: [240, 84] }),
      ),
    ),
  ),
];
