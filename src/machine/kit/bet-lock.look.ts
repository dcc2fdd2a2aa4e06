import { button, container, full, holder, on, par, play, repeat, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { captionButton } from '../../framework/look/buttons.ts';
import type { KitLook } from '../look/kit.ts';
import { hint, present } from '../look/popups.ts';
import { lockButton, noSegmentScene } from './bet-lock.ts';

const rattle = on('padlock', repeat(2, to({ angle: -12 }, 70), to({ angle: 12 }, 70)), to({ angle: 0 }, 70));

export const betLock: KitLook<'betLock'> = ({ over, scene }, theme) => ({
  around: { inside: { [over]: button(lockButton(over), { size: full, states: { enabled: [], disabled: [] } }, holder('lock_holder')) } },
  scenes: {
    [scene]: container(
      {
        states: {
          locked: to({ alpha: 1 }),
          unlocked: to({ alpha: 0 }),
          lock: [
            par(to({ alpha: 1 }, 160), on('padlock', to({ scale: [1.8, 1] }, 300, 'spring'))),
            rattle,
            on('betUnlockTooltip', play('show')),
          ],
          unlock: [rattle, sound('win-2'), par(to({ alpha: 0 }, 300), on('padlock', to({ scale: 1.8 }, 300)))],
        },
      },
      sprite(`${theme}/panel`, { id: 'curtainProgressBar', size: full, tint: '#504868', alpha: 0.88 }),
      container(
        { size: [110, 104], fit: 0.96 },
        sprite('ui/lock', { id: 'padlock', y: -15, size: [64, 64] }),
        text('', 'amount', { id: 'txt_bet', y: 32, size: [100, 32], fontSize: 28 }),
      ),
      container(
        {
          id: 'betUnlockTooltip',
          at: 'bottom left',
          y: 52,
          size: [230, 48],
          hidden: true,
          states: {
            show: [
              to({ visible: true, alpha: 1 }),
              to({ scale: [0.5, 1] }, 240, 'spring'),
              wait(2200),
              to({ alpha: 0 }, 200),
              to({ visible: false }),
            ],
          },
        },
        sprite(`${theme}/panel`, { size: full }),
        text('machine_raise_bet', 'body', { size: full, margin: [12, 4, 12, 4], fontSize: 19 }),
      ),
    ),
    [noSegmentScene]: present(
      theme,
      'popups_title_OopsEMark',
      captionButton('btn_ok', 'popups_btnName_Ok', { at: 'bottom', y: 34, size: [280, 84] }),
      sprite('ui/lock', { y: -40, size: [200, 200] }),
      hint('machine_no_segment'),
    ),
  },
});
