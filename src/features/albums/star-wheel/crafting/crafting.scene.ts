import {
  button,
  type Child,
  column,
  container,
  fill,
  forever,
  full,
  holder,
  list,
  type Look,
  looks,
  on,
  par,
  play,
  repeat,
  row,
  scene,
  scrollBar,
  sound,
  type SourceNode,
  sprite,
  type States,
  text,
  to,
  visible,
  wait,
} from '../../../../engine/scenes/source.ts';
import { captionButton, roundButton } from '../../../../framework/look/buttons.ts';
import { purse, tab } from '../../../../framework/look/controls.ts';
import { confetti, risingSparks } from '../../../../framework/look/particles.ts';
import { floating, glint, halo, landscape, progressBar, rays, withIcon } from '../../../../framework/look/parts.ts';
import { pageArriving } from '../../../../framework/look/popups.ts';
import { scrollBarScenes } from '../../../../framework/look/scroll-bar.ts';
import { card, golden, type Theme, well } from '../../../../framework/look/theme.ts';

const sectors = 12;

interface Skin {
  readonly folder: string;
  readonly preview: string;
  readonly miniGame: string;
  readonly ground: string;
  /** The three wheels, from the cheapest to the dearest. */
  readonly themes: readonly [Theme, Theme, Theme];
  readonly board: Theme;
  readonly light: string;
  readonly title: string;
}
const crafting: Skin = {
  folder: 'Collectibles/Crafting',
  preview: 'sceneCraftingPopupsPreview@.object',
  miniGame: 'sceneCraftingMiniGame@.object',
  ground: 'workshop',
  themes: [
    { light: '#3a9ad8', dark: '#123a78', accent: '#ffbe1c', glow: '#c8f0ff' },
    { light: '#e0783c', dark: '#7a2410', accent: '#ffbe1c', glow: '#ffe0b0' },
    { light: '#d8304c', dark: '#6a0a34', accent: '#ffbe1c', glow: '#fff0a0' },
  ],
  board: { light: '#a8623a', dark: '#3c1a14', accent: '#ffbe1c', glow: '#ffe0a0' },
  light: '#ffc880',
  title: 'crafting_title',
};
const starWheel: Skin = {
  folder: 'GlimCardsVer2/WoS',
  preview: 'sceneWoSPopupsPreview@.object',
  miniGame: 'sceneWoSMiniGame@.object',
  ground: 'roof',
  themes: [
    { light: '#3c8cf0', dark: '#142470', accent: '#ffbe1c', glow: '#c8f0ff' },
    { light: '#8a50f0', dark: '#2c1080', accent: '#ffbe1c', glow: '#e8d0ff' },
    { light: '#e04cc0', dark: '#5c0c78', accent: '#ffbe1c', glow: '#ffe0f8' },
  ],
  board: { light: '#4c48b8', dark: '#14124a', accent: '#ffbe1c', glow: '#c8d8ff' },
  light: '#9ab8ff',
  title: 'starWheel_title',
};

/** The wheel as a picture, without its numbers. */
const miniature = ({ folder }: Skin, size: number, look: Look = {}): SourceNode =>
  container(
    { size: [size, size], ...look },
    sprite(`${folder}/disc`, {
      size: full,
      states: { turns: forever(to({ angle: [0, 360] }, 26_000, 'linear')) },
      state: 'turns',
    }),
    sprite(`${folder}/rim`, { size: full }),
    sprite(`${folder}/hub`, { size: ['32%', '32%'] }),
  );

// --- the three wheels ---------------------------------------------------------------------------------------------

/** The dearer, the larger. */
const wheelSizes = [176, 192, 208] as const;
const uprightScales = [1.42, 1.34, 1.27] as const;
const wheelButton = (skin: Skin, id: string, place: 0 | 1 | 2): SourceNode =>
  button(
    id,
    {
      size: [366, 564],
      narrow: { size: [366, 676] },
      upright: { size: [672, 350] },
      states: {
        up: on(`${id}Look`, to({ saturation: 1, brightness: 1 })),
        dis: on(`${id}Look`, to({ saturation: 0.35, brightness: 0.6 })),
      },
    },
    container(
      { id: `${id}Look` },
      card(skin.themes[place], { edge: 'gold' }),
      container(
        { at: 'top', y: 18, size: [240, 236], narrow: { y: 30, size: [330, 330] }, upright: { at: 'left', x: 16, y: 0, size: [260, 260] } },
        rays(330, skin.themes[place].glow, { alpha: 0.5 }),
        halo(270, '#ffffff', { alpha: 0.4 }),
        miniature(skin, wheelSizes[place], { narrow: { scale: 1.45 }, upright: { scale: uprightScales[place] } }),
      ),
      place === 2 && glint(80, { at: 'top right', x: -50, y: 30, upright: { at: 'top left', x: 210, y: 20 } }, 2600),
    ),
    holder(['wheelOne', 'wheelTwo', 'wheelThree'][place]!, { size: full }),
  );

const preview = (skin: Skin) =>
  scene(
    `${skin.folder}/Popups/Preview/${skin.preview}`,
    container(
      { states: pageArriving('previewHead', 'previewWheels') },
      landscape(`${skin.folder}/${skin.ground}`),
      fill('#12042a', { alpha: 0.42 }),
      halo(1500, skin.light, { alpha: 0.35, y: -60 }),
      risingSparks({ tint: skin.light }),
      container(
        { safe: true, upright: { margin: [0, 26, 0, 20] } },
        row(
          { id: 'previewHead', at: 'top', y: 10, size: ['96%', 84], gap: 14, upright: { size: ['96%', 90] } },
          roundButton('backBtn', 'arrow-left', { colour: 'blue', size: 68 }),
          text(skin.title, 'title', { size: ['100%', 72], align: 'left', fontSize: 54 }),
          roundButton('learnMoreContainer', 'help', { colour: 'blue', size: 68 }),
        ),
        container(
          { at: 'top right', x: -130, y: 24, size: [300, 56], upright: { at: 'top', x: 0, y: 112, size: [420, 70] } },
          sprite('ui/field', { size: full }),
          sprite('ui/star', { at: 'left', x: -10, size: [66, 66] }),
          text('', 'label', { id: 'availableStarsTxt', size: full, margin: [60, 2, 16, 4], fontSize: 28 }),
        ),
        row(
          {
            id: 'previewWheels',
            size: ['own', 'own'],
            fit: 0.96,
            gap: 26,
            y: 50,
            upright: { flow: 'down', gap: 26, y: 76 },
          },
          wheelButton(skin, 'starsBtnOne', 0),
          wheelButton(skin, 'starsBtnTwo', 1),
          wheelButton(skin, 'starsBtnThree', 2),
        ),
      ),
    ),
  );

const indication = (id: string, picture: string, words: SourceNode, look: Look = {}): SourceNode =>
  row({ id, size: ['own', 50], gap: 6, ...look }, sprite(picture, { size: [46, 46], stretch: 'fit' }), words);
const wheelColumn = (skin: Skin) =>
  scene(
    `${skin.folder}/Popups/Preview/sceneWheelColumn.object`,
    container(
      {},
      container(
        { margin: [12, 262, 12, 26], narrow: { margin: [12, 380, 12, 30] }, upright: { margin: [286, 18, 14, 24] } },
        column(
          { y: -40, size: ['100%', 'own'], gap: 2 }, // in the middle of the room above the button
          text('crafting_winUpTo', 'label-small', { size: ['100%', 28], fontSize: 23, upright: { scale: 1.3 } }),
          withIcon('ui/coin', 46, text('', 'amount', { id: 'winCoinsTxt', size: ['own', 54], fontSize: 42 }), {
            fit: 1,
            size: ['own', 54],
            upright: { scale: 1.3, fit: 0.76 },
          }),
          indication(
            'choosePackageIndication',
            'ui/gift',
            text('', 'caption', { id: 'choosePackageTxt', size: [250, 44], wrap: true, align: 'left' }),
          ),
          row(
            { size: ['own', 50], gap: 18 },
            indication('cardIndication', 'ui/cards', text('crafting_cards', 'caption')),
            indication('wildCardIndication', 'GlimCards/Pack/wild', text('crafting_wild', 'caption')),
          ),
        ),
        container(
          { at: 'bottom', size: [220, 62], upright: { size: [270, 72] } },
          sprite('ui/button-green', { size: full }),
          withIcon('ui/star', 48, text('', 'button', { id: 'numberOfStarsTxt', fontSize: 36 }), { y: -4 }),
        ),
      ),
      container(
        {
          id: 'wheelLock',
          at: 'top',
          y: 70,
          size: [110, 120],
          narrow: { y: 135 },
          upright: { at: 'left', x: 92, y: 0 },
          states: {
            Default: [to({ visible: true, angle: 0 })],
            Unlocked: to({ visible: false }),
            ShowLockAnim: [sound('Collectibles/Crafting/locked'), ...[-14, 14, -9, 9, -4, 0].map((angle) => to({ angle }, 60, 'linear'))],
          },
        },
        sprite('ui/lock', { size: full, stretch: 'fit' }),
      ),
      container(
        {
          id: 'wheelTooltip',
          at: 'bottom',
          y: -84,
          size: [310, 76],
          hidden: true,
          upright: { at: 'bottom right', x: -50, y: -86 },
          states: {
            Default: to({ visible: false }),
            ShowTooltip: [to({ visible: true }), par(to({ scale: [0.5, 1] }, 260, 'spring'), to({ alpha: [0, 1] }, 120))],
          },
        },
        card(golden, { edge: 'gold' }),
        text('', 'label-small', { id: 'missingStarsTxt', size: full, margin: [14, 6, 14, 8], wrap: true, fontSize: 23 }),
      ),
    ),
  );

// --- the cards ----------------------------------------------------------------------------------------------------

/** Told large over the cards, and gone again. */
const moment = (id: string, picture: string, words: string): SourceNode =>
  container(
    {
      id,
      size: [430, 180],
      hidden: true,
      states: {
        Hide: to({ visible: false }),
        Show: [
          to({ visible: true }),
          sound('GlimCards/Card/rare'),
          par(to({ scale: [0.3, 1] }, 320, 'spring'), to({ alpha: [0, 1] }, 120)),
          wait(380),
        ],
      },
    },
    halo(560, '#8ae4ff', { alpha: 0.8 }),
    card(golden, { edge: 'gold' }),
    sprite(picture, { at: 'left', x: 18, size: [120, 120], stretch: 'fit' }),
    text(words, 'title', { size: full, margin: [146, 14, 18, 16], wrap: true, fontSize: 38 }),
  );

const selection = (skin: Skin) =>
  scene(
    `${skin.folder}/Popups/SelectionCards/sceneSelectionCards@.object`,
    container(
      { states: pageArriving('selectionHead', 'selectionCards', 'selectionWheel') },
      landscape(`${skin.folder}/${skin.ground}`),
      fill('#12042a', { alpha: 0.5 }),
      container(
        { safe: true, upright: { margin: [0, 26, 0, 12] } },
        row(
          { id: 'selectionHead', at: 'top', y: 10, size: ['96%', 76], gap: 12, upright: { size: ['96%', 80], gap: 20 } },
          roundButton('backBtn', 'arrow-left', { colour: 'blue', size: 66 }),
          text('crafting_pick', 'title', { size: ['100%', 64], align: 'left', fontSize: 46 }),
          captionButton('albumsBtn', 'crafting_albums', { colour: 'blue', size: [170, 62], fontSize: 27, upright: { size: [146, 62] } }),
          roundButton('closeBtn', 'close', { colour: 'red', size: 66 }),
        ),
        container(
          {
            id: 'selectionCards',
            margin: [22, 96, 396, 16],
            narrow: { margin: [8, 96, 326, 16] },
            upright: { margin: [12, 100, 12, 396] },
          },
          column(
            { size: full, gap: 8 },
            list('albumTabs', { flow: 'right', size: ['100%', 62], gap: 10, padding: 4, rowLength: 236 }),
            well(
              { size: full },
              list('cardsList', {
                size: full,
                margin: [12, 8, 20, 8],
                columns: 4,
                gap: 6,
                padding: 10,
                rowLength: 266,
                narrow: { columns: 3 },
                upright: { columns: 3 },
              }),
              scrollBar('cardsList', 'ui/progress-gold', {
                id: 'cardsBar',
                at: 'right',
                x: -6,
                size: [6, '92%'],
                track: 'ui/progress-track',
              }),
              column(
                { id: 'noCards', size: ['70%', 'own'], gap: 14, hidden: true },
                sprite('ui/cards', { size: [130, 130], alpha: 0.8 }),
                text('crafting_noCards', 'body', { size: ['100%', 'own'], wrap: true, fontSize: 27 }),
              ),
            ),
          ),
          moment('aceMoment', 'GlimCards/Card/ace', 'crafting_ace'),
          moment('puzzleMoment', 'ui/cards', 'crafting_puzzle'),
        ),
        container(
          {
            id: 'selectionWheel',
            at: 'right',
            x: -20,
            y: 50,
            size: [356, 574],
            narrow: { x: -4, size: [314, 574] },
            upright: { at: 'bottom', x: 0, y: 0, size: ['96%', 380] },
          },
          card(skin.board, { edge: 'gold' }),
          container(
            { at: 'top', y: 8, size: [250, 236], upright: { at: 'left', x: 14, y: 0, size: [250, 250] } },
            rays(330, skin.light, { alpha: 0.5 }),
            miniature(skin, 216),
          ),
          container(
            { margin: [18, 244, 18, 14], upright: { margin: [286, 14, 20, 14] } },
            column(
              { at: 'top', size: ['100%', 'own'], gap: 0, upright: { y: 20 } },
              text('crafting_winUpTo', 'label-small', { size: ['100%', 28], fontSize: 23 }),
              container(
                {
                  id: 'goldenAnimation',
                  size: ['100%', 62],
                  states: {
                    Default: [to({ scale: 1 }), on('goldenLight', to({ alpha: 0 }))],
                    Show: [
                      sound('GlimCards/Card/rare'),
                      par(on('goldenLight', to({ alpha: [0, 1], scaleX: [0.3, 1] }, 260), wait(500), to({ alpha: 0 }, 400)), [
                        to({ scale: 1.14 }, 160),
                        to({ scale: 1 }, 340, 'spring'),
                      ]),
                    ],
                  },
                },
                sprite('fx/halo', { id: 'goldenLight', size: [420, 150], tint: '#ffd040', blend: 'add', alpha: 0 }),
                withIcon('ui/coin', 50, text('', 'amount', { id: 'maxWinTxt', size: ['own', 58], fontSize: 45 }), {
                  fit: 1,
                  size: ['own', 60],
                }),
              ),
            ),
            column(
              { y: 4, size: ['100%', 'own'], gap: 6, upright: { y: 0 } },
              progressBar('progressBar', {
                size: ['100%', 50],
                colour: 'gold',
                caption: text('', 'label', { id: 'starsTxt', fontSize: 29 }),
              }),
              text('', 'caption', { id: 'availableStarsTxt', size: ['100%', 32] }),
            ),
            captionButton('goBtn', 'crafting_go', {
              at: 'bottom',
              size: [300, 92],
              narrow: { size: [244, 92] },
              upright: { y: -20 },
              fontSize: 50,
            }),
          ),
        ),
      ),
    ),
  );

const albumTab = (skin: Skin) =>
  scene(
    `${skin.folder}/Popups/SelectionCards/sceneAlbumTab.object`,
    tab(skin.board, { id: 'albumTabBtn', caption: '' }, { size: [236, 58] }),
  );

// --- the wheel ----------------------------------------------------------------------------------------------------

const sectorCard = looks(
  { id: 'CardContainer', y: -138, size: [58, 58] },
  {
    ShowCardPackage: sprite('GlimCards/Pack/GOLD', { size: full, stretch: 'fit' }),
    ShowGoldenCard: sprite('GlimCards/Card/paper-GOLD', { size: full, stretch: 'fit' }),
    ShowSelectYourCard: sprite('GlimCards/Pack/wild', { size: full, stretch: 'fit' }),
  },
);
const sector = (n: number): SourceNode =>
  container(
    { id: `Sector_${n}`, angle: (360 * n) / sectors },
    text('', 'label', { id: 'SectorTxt', y: -220, size: [90, 34], fontSize: 25 }),
    sectorCard,
  );

const wheel = ({ folder, light }: Skin): SourceNode =>
  container(
    { id: 'wheelPlace', x: -250, y: 20, size: [600, 600], narrow: { x: -272 }, upright: { x: 0, y: -210, scale: 1.08 } },
    rays(1100, light, { alpha: 0.4 }),
    halo(860, light, { alpha: 0.7 }),
    container(
      { id: 'innerWheel', size: full },
      sprite(`${folder}/disc`, { size: full }),
      Array.from({ length: sectors }, (_, n) => sector(n)),
    ),
    sprite('Collectibles/Crafting/beam', {
      id: 'winLight',
      size: full,
      blend: 'add',
      alpha: 0,
      states: {
        Off: to({ alpha: 0 }),
        // Then the prize beneath it can be read.
        On: [repeat(3, to({ alpha: 0.95 }, 110), to({ alpha: 0.15 }, 130)), forever(to({ alpha: 0.3 }, 500), to({ alpha: 0.1 }, 500))],
      },
    }),
    sprite(`${folder}/rim`, { size: full }),
    sprite(`${folder}/hub`, { size: [168, 168] }),
    container(
      {
        id: 'ticker',
        at: 'top',
        y: -50,
        size: [80, 110],
        pivot: 'top',
        states: { default: [], tick: on('tickLight', to({ alpha: [0.9, 0] }, 120)) },
      },
      sprite(`${folder}/pointer`, { size: full }),
      halo(90, '#ffffff', { id: 'tickLight', alpha: 0, y: 30, blend: 'add' }),
    ),
  );

const prizes: Readonly<Record<string, readonly [hero: SourceNode, words: string]>> = {
  ShowCollectionWinPanelWithCoins: [sprite('ui/coins-6', { size: full, stretch: 'fit' }), 'crafting_won'],
  ShowCollectionWinPanelWithCardPackage: [sprite('GlimCards/Pack/GOLD', { size: full, stretch: 'fit' }), 'crafting_wonPack'],
  ShowCollectionWinPanelWithGoldenCard: [sprite('GlimCards/Card/paper-GOLD', { size: full, stretch: 'fit' }), 'crafting_wonGold'],
  ShowCollectionWinPanelWithSelectYourCard: [sprite('GlimCards/Pack/wild', { size: full, stretch: 'fit' }), 'crafting_wonWild'],
};
const panelStates: States = {
  Default: to({ visible: false }),
  ...Object.fromEntries(
    Object.keys(prizes).map((name) => [
      name,
      [
        to({ visible: true }),
        sound('Collectibles/Crafting/prize'),
        ...Object.keys(prizes).map((other) => visible(`${other}Look`, other === name)),
        on('winWords', play(name)),
        par(on('winCard', to({ scale: [0.4, 1] }, 460, 'spring'), to({ alpha: 1 })), to({ alpha: [0, 1] }, 160)),
      ],
    ]),
  ),
};

const burst = (id: string, ...children: Child[]): SourceNode =>
  container(
    { id, hidden: true, states: { default: to({ visible: false }), start: [to({ visible: true }), wait(700), to({ visible: false })] } },
    children,
  );

const miniGame = (skin: Skin) =>
  scene(
    `${skin.folder}/Minigame/${skin.miniGame}`,
    container(
      {
        states: {
          show: [
            sound('popup-open'),
            par(to({ alpha: [0, 1] }, 200), on('wheelPlace', to({ scale: [0.4, 1], angle: [-70, 0] }, 640, 'spring'))),
          ],
          hide: [sound('popup-close'), to({ alpha: 0 }, 200, 'in')],
        },
      },
      landscape(`${skin.folder}/${skin.ground}`),
      fill('#12042a', { alpha: 0.35 }),
      risingSparks({ tint: skin.light }),
      container(
        { size: [1240, 700], fit: 1, upright: { size: [700, 1440] } },
        wheel(skin),
        container(
          {
            id: 'spinPanel',
            x: 330,
            y: 10,
            size: [500, 600],
            narrow: { x: 300 },
            upright: { x: 0, y: 425, size: [660, 570] },
            hidden: true,
            states: panelStates,
            state: 'Default',
          },
          confetti({ y: -40 }),
          container(
            {
              id: 'benefitsAnimation',
              states: {
                Default: [],
                FinishedAlbum: wait(900),
                BenefitOut: on('winCard', par(to({ scale: 0.8 }, 200, 'in'), to({ alpha: 0 }, 200, 'in'))),
              },
            },
            container(
              { id: 'winCard' },
              container(
                { at: 'top', y: 6, size: [230, 230], upright: { size: [250, 250], y: 4 } },
                rays(420, '#ffe9a0', { alpha: 0.6 }),
                Object.entries(prizes).map(([name, [hero]]) => container({ id: `${name}Look`, hidden: true, ...floating(6) }, hero)),
              ),
              container(
                { at: 'top', y: 250, size: ['100%', 190], upright: { y: 268, size: ['100%', 176] } },
                card(skin.board, { edge: 'gold' }),
                looks(
                  { id: 'winWords', at: 'top', y: 12, size: ['92%', 40] },
                  Object.fromEntries(
                    Object.entries(prizes).map(([name, [, words]]) => [name, text(words, 'label', { size: full, fontSize: 29 })]),
                  ),
                ),
                text('', 'shout', { id: 'youWonShadowTxt', y: 26, size: ['94%', 100], fontSize: 72, alpha: 0.35, tint: '#000000' }),
                text('', 'shout', { id: 'youWonTxt', y: 22, size: ['94%', 100], fontSize: 72 }),
              ),
              container(
                {
                  id: 'finishedAlbumBenefit',
                  at: 'top',
                  y: 222,
                  size: [330, 62],
                  hidden: true,
                  upright: { y: 236 },
                  states: { default: to({ visible: false }), active: [to({ visible: true }), to({ scale: [0.4, 1] }, 320, 'spring')] },
                },
                sprite('ui/ribbon-gold', { size: full }),
                text('', 'label-small', { id: 'benefitTxt', size: full, margin: [44, 4, 44, 9], fontSize: 24 }),
              ),
              burst('collectCoinsParticles', halo(700, '#ffd84a', { blend: 'add', alpha: 0.7 }), glint(200, {}, 700)),
              burst('collectCardParticles', halo(700, '#c8a0ff', { blend: 'add', alpha: 0.8 }), glint(260, {}, 700)),
              container(
                {
                  id: 'renderTargetParticles',
                  hidden: true,
                  states: {
                    default: to({ visible: false }),
                    show: [to({ visible: true }), to({ scale: [0.3, 1.8], alpha: [0.9, 0] }, 420)],
                  },
                },
                sprite('fx/halo', { size: [600, 600], tint: '#fff6c8', blend: 'add' }),
              ),
            ),
          ),
          captionButton('collectBtn', 'crafting_collect', { at: 'bottom', y: -30, size: [340, 100], upright: { y: -8 }, hidden: true }),
        ),
      ),
      purse,
    ),
  );

export default [
  ...[crafting, starWheel].flatMap((skin) => [preview(skin), wheelColumn(skin), selection(skin), albumTab(skin), miniGame(skin)]),
  ...scrollBarScenes('Collectibles/Crafting/Popups/SelectionCards'),
];
