import { container, full, on, par, scene, type SourceNode, speaker, sprite, text, to } from '../../../engine/scenes/source.ts';
import { roundButton } from '../../../framework/look/buttons.ts';
import { floating } from '../../../framework/look/parts.ts';
import { pickBoard, pickTotal } from '../../../framework/look/pick-board.ts';
import { arriving, stage } from '../../../framework/look/popups.ts';
import { lines, shelves } from '../match-picks/board.look.ts';

/** They hover beside the board; upright above and below it. On tablets the board leaves them no room. */
const balloon = (hue: number, x: number, y: number, scale: number, ms: number): SourceNode =>
  container(
    {
      x,
      y,
      scale,
      size: [200, 200],
      upright: { x: x * 0.53, y: y < 0 ? y - 290 : y + 320, scale: scale * 0.74 },
      narrow: { gone: true },
    },
    sprite('BonusPresents/balloon', { hue, ...floating(16, ms) }),
  );

const [across, down] = [198, 176];
const boardPlace = { y: 2, scale: 1.12, upright: { y: 0, scale: 1.2 } };

const { show } = arriving('heading', 'board', 'sum');

export default [
  scene(
    'BonusPresents/scenePresents@.object',
    container(
      { id: 'game', states: { show: par(to({ alpha: [0, 1] }, 160), on('party', show!)) } },
      container({ id: 'main_bg' }, stage('blue')),
      speaker('sound_bg', 'BonusPresents/music', { loop: true, category: 'music' }),
      balloon(0, -548, -150, 1.1, 3400),
      balloon(310, 552, -110, 1, 2900),
      balloon(210, -530, 170, 0.8, 2600),
      balloon(110, 534, 190, 0.85, 3800),
      container(
        { id: 'party', margin: 18 },
        container(
          { id: 'heading', at: 'top', size: [640, 92], upright: { y: 110 } },
          sprite('ui/ribbon-purple', { size: full }),
          text('bonus_open_presents', 'title', { size: full, margin: [84, 8, 84, 12] }),
          sprite('BonusPresents/popper', { at: 'left', x: -104, y: -6, size: [120, 120], upright: { x: -20, y: -94 } }),
          container(
            { at: 'right', x: 92, size: [96, 96], upright: { x: 0, y: -70 } },
            sprite('ui/burst-gold', { size: full }),
            text('', 'title', { id: 'txt_picks', x: -8, y: -6, size: [60, 56], fontSize: 48 }),
            sprite('BonusPresents/present', { at: 'bottom right', x: 12, y: 10, size: [56, 56] }),
          ),
        ),
        shelves('BonusPresents', {
          places: lines([4, 4], across, down),
          upright: lines([2, 2, 2, 2], across, down),
          size: 150,
          board: boardPlace,
        }),
        pickBoard(
          { count: 8, columns: 4, amountUp: 24, closed: 'BonusPresents/present', won: 'BonusPresents/bag', lost: 'BonusPresents/bag' },
          { ...boardPlace, gap: 26, upright: { ...boardPlace.upright, columns: 2 } },
        ),
        roundButton('btn_info', 'help', {
          colour: 'blue',
          at: 'bottom left',
          x: 8,
          y: -4,
          size: 66,
          narrow: { x: 92 },
          upright: { y: -16 },
        }),
        pickTotal('bonus_total_win', { id: 'sum', at: 'bottom', upright: { y: -96, scale: 1.28 } }),
      ),
    ),
  ),
];
