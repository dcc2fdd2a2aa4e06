import { container, forever, full, scene, speaker, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { captionButton } from '../../framework/look/buttons.ts';
import { halo } from '../../framework/look/parts.ts';
import { message, present, tool } from '../../framework/look/popups.ts';

const popper = (side: -1 | 1) =>
  sprite(side < 0 ? 'BonusGame/popper-left' : 'BonusGame/popper', {
    x: side * 262,
    y: -92,
    size: [190, 190],
    states: { bang: [wait(side > 0 ? 260 : 120), to({ scale: 1.25 }, 110), to({ scale: 1 }, 300, 'spring')] },
    state: 'bang',
  });

/** A rabbit that looks out of an empty hat. */
const emptyHat = container(
  { size: [230, 250], at: 'top', y: 22 },
  halo(340, '#ffffff', { alpha: 0.4 }),
  sprite('BonusGame/rabbit', {
    y: -44,
    size: [140, 140],
    states: {
      peep: [to({ y: [70, 0] }, 420, 'spring'), forever(wait(1700), to({ angle: -9 }, 120), to({ angle: 9 }, 160), to({ angle: 0 }, 120))],
    },
    state: 'peep',
  }),
  sprite('BonusGame/hat', { y: 62, size: [200, 200], angle: 180 }),
);

export default [
  scene(
    'BonusGame/Popups/sceneEnd@.object',
    present(
      { size: [640, 420], title: 'bonus_well_played', ground: 'pink' },
      speaker('sound_bg', 'big-win'),
      text('bonus_you_won', 'title', { at: 'top', y: 40, size: [420, 56], fontSize: 46 }),
      [popper(-1), popper(1)],
      container(
        { size: [540, 132], y: 34 },
        sprite('ui/panel-purple', { size: full }),
        text('', 'amount', { id: 'txt_totalWin', size: full, margin: [26, 8, 26, 14], fontSize: 84 }),
      ),
      captionButton('btn_close', 'kit_collect', { at: 'bottom', y: 58, size: [280, 84] }),
    ),
  ),
  scene(
    'BonusGame/Popups/sceneNoWinEnd@.object',
    message(
      { size: [560, 500], title: 'bonus_next_time', ground: 'blue' },
      emptyHat,
      text('bonus_nothing_found', 'body', { at: 'bottom', y: -44, size: [440, 64], wrap: true, fontSize: 24 }),
      captionButton('btn_close', 'popups_btnName_Ok', { at: 'bottom', y: 58, size: [240, 80] }),
    ),
  ),
  scene(
    'BonusGame/Popups/sceneHelp@.object',
    tool(
      { size: [640, 430], title: 'bonus_help', icon: 'help', close: 'btn_close' },
      halo(300, '#ffe46a', { at: 'top', y: -80, alpha: 0.6 }),
      sprite('ui/coins-4', { at: 'top', size: [190, 138], stretch: 'fit' }),
      text('', 'body', { id: 'txt_help', at: 'bottom', size: ['94%', 150], wrap: true, fontSize: 30 }),
    ),
  ),
];
