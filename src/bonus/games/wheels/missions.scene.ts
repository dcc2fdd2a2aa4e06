import { container, full, looks, on, par, repeat, scene, sound, sprite, text, to } from '../../../engine/scenes/source.ts';
import { captionButton, closeButton } from '../../../framework/look/buttons.ts';
import { cover, halo } from '../../../framework/look/parts.ts';
import { beams, glow, moment } from '../../look/moment.ts';
import { opening, world } from '../../look/parts.ts';
import { side, spinButton } from './look.ts';

const assets = 'BonusBelfry';
const things = ['bell', 'dove', 'clock', 'candle', 'key', 'mission'];

/** The tower clock: its hand turns, the missions stand round the dial. */
const clock = container(
  {
    id: 'wheelMain',
    x: -220,
    y: 4,
    size: [600, 600],
    scale: 1.08,
    narrow: { x: -150, scale: 0.98 },
    upright: { x: 0, y: -110, scale: 1.08 },
  },
  halo(900, '#ffd070', { alpha: 0.55 }),
  sprite(`${assets}/dial`, { size: full }),
  things.map((thing, i) =>
    container(
      { angle: 60 * i },
      container(
        { y: -187, angle: -60 * i, size: [130, 134] },
        sprite(`${assets}/${thing}`, { at: 'top', size: [94, 94] }),
        text('', 'label', { id: `wheel_txt_${i}`, at: 'bottom', y: -2, size: [110, 52], fontSize: 46 }),
      ),
    ),
  ),
  container(
    { id: 'wheel' },
    sprite(`${assets}/dial-beam`, {
      id: 'beam',
      size: full,
      alpha: 0,
      blend: 'add',
      states: { win: [sound(`${assets}/toll`), repeat(4, to({ alpha: 0.8 }, 130), to({ alpha: 0.1 }, 130)), to({ alpha: 0.6 }, 100)] },
    }),
    sprite(`${assets}/hand`, { size: full, scale: 0.88 }),
  ),
  sprite(`${assets}/dial-rim`, { size: full }),
);

/** The mission as it is given, on a scroll of light. */
const mission = container(
  {
    id: 'mission',
    hidden: true,
    states: {
      show: [
        to({ visible: true }),
        sound('level-up'),
        par(to({ alpha: [0, 1] }, 200), on('missionSheet', to({ scale: [0.5, 1] }, 460, 'spring'))),
      ],
      hide: [to({ alpha: 0 }, 180, 'in'), to({ visible: false })],
    },
  },
  cover('#1c0a20'),
  beams('#ffcf6a'),
  glow(860, '#ffb03a'),
  container(
    { id: 'missionSheet', ...moment.page },
    looks(
      { id: 'missionIcon', ...moment.hero },
      Object.fromEntries(things.map((thing, i) => [`mission_${i}`, sprite(`${assets}/${thing}`, { size: full })])),
    ),
    text('wheel_your_mission', 'title', moment.subtitle),
    text('', 'shout', { id: 'txt_mission', ...moment.title, y: 126, upright: { ...moment.title.upright, y: 270 } }),
    captionButton('btn_accept', 'wheel_accept', moment.button),
  ),
);

export default scene(
  `${assets}/sceneMissions@.object`,
  container(
    { id: 'game', states: opening('wheelMain', 'side') },
    world(assets),
    clock,
    side('wheel_missions', { x: 348, narrow: { x: 310, scale: 0.8 }, upright: { x: 0, y: 480 } }, spinButton('btn')),
    closeButton('btn_skip', { x: -18, y: 18, size: 68, touchable: false }),
    mission,
  ),
);
