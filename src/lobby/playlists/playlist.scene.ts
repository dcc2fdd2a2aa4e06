import { button, clip, container, full, holder, on, par, scene, sprite, text, to } from '../../engine/scenes/source.ts';
import { mark } from '../../framework/look/buttons.ts';
import { floating, halo, rays } from '../../framework/look/parts.ts';
import { card, themes } from '../../framework/look/theme.ts';
import { timerOnFrame } from '../look.ts';

const open = (isOpen: boolean, ms: number) =>
  par(
    on('machineIcons', to({ visible: true }), to({ alpha: isOpen ? 1 : 0 }, ms), to({ visible: isOpen })),
    on('arrowBtn', to({ angle: isOpen ? 180 : 0 }, ms)),
  );

const cover = button(
  'coverBtn',
  { at: 'left', size: [212, 484], upright: { at: 'top', size: [688, 160] } },
  card(themes.jungle, {}),
  clip(
    { margin: 8 },
    container({ id: 'coverBackground' }, rays(520, '#f4ffa8', { alpha: 0.3, y: -10, upright: { x: -220, y: 0 } })),
    halo(260, '#fffbd0', { y: -10, upright: { x: -220, y: 0 } }),
  ),
  sprite('kit/card-edge', { size: full }),
  container({ size: [204, 180], y: -10, upright: { size: [170, 148], x: -230, y: 0 } }, holder('coverContent', floating(4))),
  text('', 'title', {
    id: 'playlistNameTxt',
    at: 'top',
    y: 26,
    size: [184, 96],
    fontSize: 40,
    wrap: true,
    upright: { x: 50, y: 26, size: [360, 52] },
  }),
  text('', 'label-small', { id: 'descriptionTxt', y: 112, size: [180, 56], wrap: true, upright: { x: 50, y: 24, size: [360, 40] } }),
  container(
    { id: 'arrowBtn', at: 'bottom', y: -22, size: [60, 60], upright: { at: 'right', x: -24, y: 0 } },
    sprite('ui/round-blue', { size: full }),
    mark('arrow-right', 32, { upright: { gone: true } }),
    mark('arrow-right', 32, { angle: 90, gone: true, upright: { gone: false } }),
  ),
  timerOnFrame({ at: 'top', y: -14, scale: 0.8 }),
);

export default [
  scene(
    'Lobby/sceneArenaPlaylist@.object',
    container(
      {
        id: 'playlist',
        size: [212, 484],
        upright: { size: [688, 160] },
        states: { default: open(false, 0), intro: open(true, 320), outro: open(false, 240) },
      },
      card({ ...themes.jungle, light: '#14724c' }, { edge: 'gold' }),
      clip(
        { margin: 6 },
        container({
          id: 'machineIcons',
          at: 'left',
          x: 212,
          flow: 'right',
          columns: 2,
          gap: 8,
          size: ['own', 'own'],
          scale: 0.94,
          upright: { at: 'top', x: 0, y: 162, flow: 'down', columns: 4 },
        }),
      ),
      cover,
    ),
  ),
  scene(
    'Lobby/scenePlaylistNumber.object',
    container(
      { at: 'left', x: -4, y: -24, size: [44, 44] },
      sprite('ui/round-blue', { size: full }),
      text('', 'label', { id: 'numberTxt', y: -1 }),
    ),
  ),
];
