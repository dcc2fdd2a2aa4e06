import {
  type Child,
  container,
  fill,
  full,
  holder,
  list,
  type Look,
  looks,
  row,
  scene,
  slider,
  sprite,
  text,
  to,
} from '../../engine/scenes/source.ts';
import { mark, roundButton } from '../../framework/look/buttons.ts';
import { field, halo } from '../../framework/look/parts.ts';

const lit = (shade: string, glow: string) =>
  container({}, fill(shade, { alpha: 0.42, size: full }), halo(1240, glow, { alpha: 0.5, y: -30 }));

const background = container(
  { id: 'LobbyBg' },
  container(
    { id: 'BgHolder' },
    sprite('ui/harbour', { fit: 'cover', upright: { gone: true } }),
    sprite('ui/harbour-upright', { fit: 'cover', gone: true, upright: { gone: false } }),
  ),
  holder('parallaxBgHolder'),
  looks(
    { id: 'roomMood' },
    {
      DEFAULT: halo(1240, '#b06aff', { alpha: 0.45, y: -30 }),
      FAVORITES: lit('#8c1468', '#ff8ac0'),
      CLASSIC: lit('#8c1420', '#ffb060'),
      GLIMCLUB: lit('#0a1450', '#7ac0ff'),
      VIP: lit('#3c1c04', '#ffd060'),
    },
  ),
);

/** Units of the upper bar on an upright screen, where it has two lines; and of the lower one. */
const [upperBar, lowerBar] = [128, 192];

/** Upright, machines scroll beneath the bars. */
const shadow = (look: Look) => sprite('lobby/shadow', { size: ['100%', 48], gone: true, upright: { gone: false }, ...look });
const onlyWide: Look = { narrow: { gone: true }, upright: { gone: true } };
const space = (id: string, width: number) => holder(id, { size: [width, 0] });

/** The hall of machines between the two bars. Machines run on to the right, upright they run down. */
const lobby = (path: string, edition: '' | 'Web', ...navigation: Child[]) =>
  scene(
    path,
    container(
      {},
      background,
      holder('lobbyBgAnimation'),
      container(
        { id: 'lobbyUi', safe: 'bars' },
        row(
          { id: `arenaCommonPadding${edition}`, size: full, margin: [0, 70, 0, 116], upright: { margin: [0, upperBar, 0, 0] } },
          // The table begins beneath the banner's rim, so that its edge is hidden.
          row(
            { id: 'bannerRoom', safe: 'left', hidden: true, ...onlyWide },
            space(`BannerLeftPadding${edition}`, 20),
            space('bannerWidth', 234),
            space(`BannerSpacing${edition}`, 32),
          ),
          container(
            { id: 'LeftPaddingMask', size: full, upright: { margin: [0, 0, 0, lowerBar] } },
            container(
              { id: 'IconContainer' },
              list('games', { flow: 'right', gap: 16, padding: 24, size: full, upright: { flow: 'down', gap: 12 } }),
            ),
            shadow({ id: 'shadowAbove', at: 'top', angle: 180, alpha: 0 }),
            shadow({ at: 'bottom' }),
            sprite('lobby/shadow-side', { at: 'left', x: 14, size: [44, 484], ...onlyWide }),
          ),
        ),
        holder('BannerContainer', { safe: 'sides', at: 'left', x: 20, size: [268, '100%'], margin: [0, 70, 0, 116], ...onlyWide }),
        holder('bottomBanner', { at: 'bottom', x: 294, y: -94, size: [136, 44], ...onlyWide }),
        navigation,
        field(
          { id: 'ConnectionContainer', hidden: true, at: 'top', y: 76, size: [280, 40], upright: { y: upperBar + 8 } },
          row({ gap: 8 }, sprite('ui/plug', { size: [34, 34] }), text('lobby_offline', 'label-small', { size: [210, 28] })),
        ),
        holder('topPanel', { at: 'top', size: ['100%', 70], upright: { size: ['100%', upperBar] } }),
        fill('#000000', { id: 'lottoFade', hidden: true, margin: [0, -120, 0, -120], alpha: 0.8 }),
        holder('bottomBar', { at: 'bottom', size: ['100%', 116] }),
      ),
      holder('pluginContainer'),
    ),
  );

/** Between the machines and the lower bar. */
const corner: Look = { at: 'bottom right', safe: true, x: 0, y: -70, upright: { gone: true } };

const scrollArrow = (id: string, icon: string) =>
  roundButton(id, icon, { size: 38, states: { [`${id}_Up`]: to({ alpha: 1 }, 120), [`${id}_Dis`]: to({ alpha: 0.6 }, 120) } });

const scrollBar = row(
  { id: 'scroll_bar_web', hidden: true, gap: 8, ...corner },
  scrollArrow('leftArrowScroll', 'arrow-left'),
  container(
    { id: 'scroll_bar_container', size: [160, 16] },
    slider(
      'scroll_bar',
      { size: full },
      sprite('ui/progress-gold', { size: [44, 14] }),
      sprite('ui/progress-track', { id: 'scroll_bar_bg', size: full }),
    ),
  ),
  scrollArrow('rightArrowScroll', 'arrow-right'),
);

const toTheEnd = (id: string, icon: string, x: number) => roundButton(id, icon, { size: 38, colour: 'blue' }, mark(icon, 20, { x }));
const pageNumber = (id: string) => text('', 'label-small', { id, size: [30, 28] });

const pageArrows = [
  row(
    { id: 'LeftArrow', hidden: true, gap: 6, ...corner, x: -130 },
    toTheEnd('startBtn', 'arrow-left', -7),
    pageNumber('pageTxtL'),
    roundButton('prevtBtn', 'arrow-left', { size: 38 }),
  ),
  row(
    { id: 'RightArrow', hidden: true, gap: 6, ...corner },
    roundButton('nextBtn', 'arrow-right', { size: 38 }),
    pageNumber('pageTxtR'),
    toTheEnd('finishBtn', 'arrow-right', 7),
  ),
  row({ id: 'IndicatorContainerArena', ...corner, x: -262, y: -80, narrow: { at: 'bottom left', x: 78, y: -96, fit: 0.32 }, fit: 0.42 }),
];

export default [lobby('Lobby/scene@.object', ''), lobby('Lobby/sceneWebLobby.object', 'Web', scrollBar, pageArrows)];
