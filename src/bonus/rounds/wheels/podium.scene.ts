import { container, full, scene, speaker, sprite, text, to, wait } from '../../../engine/scenes/source.ts';
import { halo } from '../../../framework/look/parts.ts';
import { soundState } from '../../look/parts.ts';
import { heading, roundStage } from '../look.ts';
import { sectors } from './podium.ts';
import { sectorWheel } from './wheel.look.ts';

const assets = 'RoundPodium';
const places = [
  { id: 'bronze', x: -418, y: 46, scale: 0.6, narrow: { x: -428, y: 156, scale: 0.62 }, upright: { x: -176, y: 380, scale: 0.56 } },
  { id: 'golden', x: 0, y: -12, scale: 0.72, narrow: { x: 0, y: 70, scale: 0.8 }, upright: { x: 0, y: -130, scale: 1 } },
  { id: 'silver', x: 418, y: 46, scale: 0.6, narrow: { x: 428, y: 156, scale: 0.62 }, upright: { x: 176, y: 380, scale: 0.56 } },
];

export default scene(
  `${assets}/scene@.object`,
  roundStage(
    { assets, opens: ['silver', 'golden', 'bronze'], isShared: true, hero: `${assets}/cup`, tint: '#ffd84a', ribbon: 'red' },
    speaker('sound_win_bg', `${assets}/fanfare`, { category: 'music' }),
    soundState('sound_opening', `${assets}/opening`),
    soundState('sound_before_spinning', 'spin'),
    soundState('sound_dialog', 'popup-open'),
    heading('round_podium', { y: 4, size: [620, 70], fontSize: 54, upright: { y: 66, size: [680, 90] } }),
    places.map(({ id, ...place }) =>
      sectorWheel(
        {
          id,
          assets,
          sectors,
          types: { [id]: `sector-${id}` },
          rim: `rim-${id}`,
          fontSize: 58,
          radius: 196,
          ...place,
        },
        halo(230, '#ffffff', { alpha: 0.5 }),
        sprite(`${assets}/medal-${id}`, { size: [170, 170] }),
      ),
    ),
    container(
      {
        id: 'formula',
        at: 'bottom',
        y: -8,
        size: [560, 120],
        alpha: 0,
        acceptTouch: false,
        upright: { y: -40 },
        states: { show: [to({ alpha: 1, scale: [0.4, 1] }, 360, 'spring'), wait(500)] },
      },
      sprite('ui/panel-purple', { size: full }),
      text('', 'label', { id: 'txt_formula', at: 'top', y: 12, size: [500, 40], fontSize: 32 }),
      text('0', 'amount', { id: 'txt_sum', y: 20, size: [500, 62], fontSize: 56 }),
    ),
  ),
);
