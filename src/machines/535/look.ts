import { container, full, on, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { amountLine } from '../../machine/kit/free-spins.look.ts';
import { glowingFrame } from '../../machine/look/light.ts';
import { type Look, onlyWithRoom, popsUp, small } from '../../machine/look/parts.ts';
import { wonFreeSpins } from '../../machine/look/popups.ts';
import { freeSpinsStartPopup, indicator, splashScene } from './sands.ts';

const [dune, dusk] = ['#ffc87a', '#ff7ae8'];
const lit = (light: 'fs' | 'superFS') => [on(light, to({ alpha: [0, 1] }, 700))];
const dark = (light: 'fs' | 'superFS') => [on(light, to({ alpha: 0 }, 500))];

export const look: Look = (theme) => ({
  around: {
    reels: container(
      {
        id: 'slot_frames',
        size: full,
        order: -1, // behind the counter on the frame's lower edge
        states: { default_fs: lit('fs'), default_superFS: lit('superFS'), fs_default: dark('fs'), superFS_default: dark('superFS') },
      },
      container({ id: 'fs', size: full, alpha: 0 }, glowingFrame(dune, { margin: -14 })),
      container({ id: 'superFS', size: full, alpha: 0 }, glowingFrame(dusk, { margin: -14 }), glowingFrame(dusk, { margin: -24 })),
    ),
    right: container(
      {
        id: indicator,
        size: [168, 128],
        narrow: small,
        hidden: true,
        states: popsUp,
      },
      sprite(`${theme}/panel`, { size: full }),
      sprite(`symbols/${theme}-sands`, { at: 'top', y: -28, size: [66, 66] }),
      text('machine_repeat_win', 'caption', { y: -12, size: ['88%', 20], fontSize: 19, ...onlyWithRoom }),
      text('', 'amount', { id: 'txt_current', y: 18, size: ['84%', 42], fontSize: 38 }),
      text('', 'number', { id: 'txt_next', at: 'bottom', y: -4, size: ['70%', 24], fontSize: 21 }),
    ),
  },
  scenes: {
    [freeSpinsStartPopup(1)]: wonFreeSpins(
      theme,
      'machine_super',
      'machine_super_free_spins',
      amountLine({ node: 'repeat_win', caption: 'machine_repeat_win' }),
    ),
    [splashScene]: container(
      { states: { show: [sound('coins'), to({ scale: [0.2, 1.2] }, 300, 'spring'), wait(250)] } },
      halo(220, dusk, { alpha: 1 }),
      text('', 'shout', { id: 'value', size: [170, 70], fontSize: 58 }),
    ),
  },
});
