import { container, full, holder, looks, row, scene, sprite, text } from '../../../engine/scenes/source.ts';
import { roundButton } from '../../../framework/look/buttons.ts';
import { floating, halo, rays } from '../../../framework/look/parts.ts';
import { card } from '../../../framework/look/theme.ts';
import { range } from '../../../runtime/numbers.ts';
import { house } from './theme.ts';

const dot = (i: number) =>
  looks(
    { id: `dot${i}`, size: [22, 22] },
    {
      off: sprite('kit/disc', { size: full, margin: 3, tint: '#b490f4' }),
      on: sprite('kit/disc', { size: full, tint: '#ffd84a' }),
    },
  );

export default scene(
  'Clans/Tutorial/sceneClanTutorial@.object',
  card(
    { ...house, light: '#6434c4' },
    {},
    rays(620, house.glow, { y: -60, alpha: 0.2 }),
    container(
      { y: -70, size: [250, 250], upright: { y: -110, size: [440, 440] } },
      halo(420, house.glow, { alpha: 0.5 }),
      container({ size: full, ...floating(7) }, holder('tutorialPicture')),
    ),
    text('', 'label', {
      id: 'tutorialTxt',
      at: 'bottom',
      y: -64,
      size: ['84%', 116],
      wrap: true,
      fontSize: 28,
      upright: { y: -110, size: ['70%', 140], scale: 1.3 },
    }),
    row(
      { at: 'bottom', y: -22, size: ['own', 22], gap: 12 },
      range(8).map((i) => dot(i)),
    ),
    holder('tutorialSwipe', { size: full }),
    roundButton('previousBtn', 'arrow-left', { colour: 'blue', at: 'left', x: 14, y: -40, size: 60 }),
    roundButton('nextBtn', 'arrow-right', { colour: 'blue', at: 'right', x: -14, y: -40, size: 60 }),
  ),
);
