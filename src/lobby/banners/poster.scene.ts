import {
  button,
  type Child,
  clip,
  column,
  container,
  full,
  holder,
  type Look,
  looks,
  on,
  par,
  row,
  scene,
  sprite,
  text,
  to,
  wait,
} from '../../engine/scenes/source.ts';
import { field, floating, glint } from '../../framework/look/parts.ts';
import { timerOnFrame } from '../look.ts';

/** The poster in the middle makes way for the one on that side: their words would lie on each other. */
const slide = (side: string, way: number) =>
  par(
    on('centerHolder', to({ x: -way * 140, alpha: 0 }, 220, 'in')),
    on(side, to({ alpha: 0 }), wait(170), par(to({ x: [way * 200, 0] }, 420), to({ alpha: 1 }, 260, 'linear'))),
  );

/** Upright, the words stand beside the picture. */
const [picture, words] = [-176, 150];

const burst = (colour: string, caption: string) =>
  container({ angle: 10 }, sprite(`ui/burst-${colour}`, { size: full }), text(caption, 'label-burst', { size: ['74%', '60%'] }));

/** `dots`: where those of the posters stand; inside the frame, but a low banner has no room for them. */
const banner = (path: string, look: Look, rim: number, dots: Look, ...ground: Child[]) =>
  scene(
    path,
    container(
      look,
      ground,
      button(
        'placeItem',
        {
          size: full,
          margin: rim,
          states: { center: on('centerHolder', to({ x: 0, alpha: 1 })), left: slide('leftHolder', -1), right: slide('rightHolder', 1) },
        },
        clip({}, holder('centerHolder'), holder('leftHolder'), holder('rightHolder')),
      ),
      container({ at: 'top', y: -16, size: ['100%', 34], upright: { y: -12, x: -176 } }, timerOnFrame({ scale: 0.8 })),
      looks(
        { id: 'posterBadge', at: 'top right', x: 12, y: -12, size: [76, 76] },
        { NONE: container({}), NEW: burst('green', 'lobby_new'), HOT: burst('red', 'lobby_hot'), SALE: burst('gold', 'lobby_sale') },
      ),
      container(
        { id: 'shadowIndicator', at: 'bottom', size: ['own', 24], ...dots },
        sprite('ui/field', { size: full }),
        container({ size: full, margin: [-40, -2, -40, -8], acceptTouch: true }), // whoever misses the dots means the nearest, and not the poster
        row({ id: 'indicatorContainer', margin: [8, 0, 8, 0] }),
      ),
    ),
  );

const tall = (path: string, picture: string) =>
  banner(
    path,
    { size: [268, 484], upright: { size: [688, 264] } },
    12,
    { y: -13, upright: { x: words } },
    sprite(picture, { size: full, upright: { gone: true } }),
    sprite(`${picture}-upright`, { size: full, gone: true, upright: { gone: false } }),
  );

const indicator = scene(
  'Lobby/sceneBannerIndicator.object',
  button(
    'indicatorBtn',
    { size: [22, 22], touchArea: [-4, -2, 30, 46] }, // above them is the poster's button
    looks({ id: 'dot', size: [14, 14] }, { off: sprite('lobby/dot'), on: sprite('lobby/dot-on') }),
  ),
);

const poster = (path: string, hero: Child, ...more: Child[]) =>
  scene(
    path,
    container(
      { id: 'poster' },
      column(
        { at: 'top', y: 12, size: [220, 'own'], upright: { x: words, y: 4, scale: 1.1 } },
        text('', 'title', { id: 'titleTxt', size: ['100%', 38], fontSize: 34 }),
        text('', 'amount', { id: 'lineTxt', size: ['100%', 50], fontSize: 48 }),
      ),
      container(
        { at: 'top', y: 98, size: [236, 206], upright: { x: picture, y: 0 } },
        hero,
        glint(58, { at: 'top right', x: -20, y: 10 }, 3200),
      ),
      more,
      container(
        { at: 'bottom', y: -28, size: [208, 58], upright: { x: words, y: -28, size: [250, 58] } },
        sprite('ui/button-green', { size: full }),
        text('', 'button', { id: 'captionTxt', size: full, margin: [16, 0, 16, 6], fontSize: 30 }),
      ),
    ),
  );

const featured = poster(
  'Lobby/sceneFeaturedGameInsideBanner.object',
  sprite('machines/secret', { id: 'GameContainer', size: full, stretch: 'fit', ...floating(5) }),
  text('', 'tile', {
    id: 'machineTxt',
    at: 'top',
    y: 290,
    size: [220, 38],
    fontSize: 30,
    upright: { x: picture, y: 190, size: [300, 42] },
  }),
  field(
    { id: 'JackpotForBanner', at: 'bottom', y: -91, size: [216, 42], upright: { x: words, y: -91, size: [250, 42] } },
    text('', 'number', { id: 'JackpotTxt', size: full, margin: [12, 0, 12, 2] }),
    'inset',
  ),
);

const promotion = poster('Lobby/scenePoster.object', holder('hero', { size: [224, 224], y: 36, upright: { y: 16 }, ...floating(5) }));

export default [
  tall('Lobby/sceneBanner@.object', 'lobby/banner'),
  tall('Lobby/sceneArenaBanner@.object', 'lobby/arena-banner'),
  banner('Lobby/sceneBottomBanner.object', {}, 3, { y: 6 }, sprite('ui/inset', { size: full })),
  indicator,
  featured,
  promotion,
  scene('Lobby/sceneImagePoster.object', container({ id: 'poster' }, holder('image'))),
];
