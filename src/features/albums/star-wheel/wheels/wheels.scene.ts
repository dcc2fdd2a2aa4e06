import { curves } from '../../../../engine/actions/easing.ts';
import {
  button,
  column,
  container,
  fill,
  forever,
  full,
  holder,
  on,
  par,
  raise,
  repeat,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  type States,
  type Step,
  text,
  to,
  visible,
  wait,
} from '../../../../engine/scenes/source.ts';
import { captionButton, closeButton, roundButton } from '../../../../framework/look/buttons.ts';
import { purse, showingOnly } from '../../../../framework/look/controls.ts';
import { confetti, risingSparks } from '../../../../framework/look/particles.ts';
import { fadingList, floating, glint, halo, landscape, progressBar, rays, sideBar, withIcon } from '../../../../framework/look/parts.ts';
import { onStage, pageArriving, stage } from '../../../../framework/look/popups.ts';
import { card, golden, type Theme, well } from '../../../../framework/look/theme.ts';
import { range } from '../../../../runtime/numbers.ts';

const night: Theme = { light: '#6a4ce0', dark: '#1a1060', accent: '#ffbe1c', glow: '#d8c8ff' };
const assets = 'WheelOfStarsVer2';
const sectors = 12;
const smallSectors = 8;

const sky = [landscape(`${assets}/sky`), risingSparks({ tint: '#d8c8ff' })];

// --- the cards ----------------------------------------------------------------------------------------------------

const wheelTints = ['', '-silver', '-golden'];
const miniature = (ending: string, size: number): SourceNode =>
  container(
    { size: [size, size] },
    sprite(`${assets}/disc${ending}`, { size: full }),
    sprite(`${assets}/rim${ending}`, { size: full }),
    sprite(`${assets}/hub${ending}`, { size: ['34%', '34%'] }),
  );
/** Stands above the end of its third of the bar. */
const milestone = (place: number): SourceNode => {
  const won: Step = [
    visible(`wheelLight${place}`),
    sound(`${assets}/all`),
    to({ scale: [1, 1.24] }, 200),
    to({ scale: 1.1 }, 260, 'spring'),
    forever(to({ scale: 1.16 }, 500), to({ scale: 1.1 }, 500)),
  ];
  return container(
    { size: ['33.33%', '100%'] },
    button(
      `wheelButton${place}`,
      { at: 'right', x: 40, y: -14, size: [84, 108] },
      container(
        {
          id: `wheel${place}`,
          at: 'top',
          size: [82, 82],
          states: { default: [visible(`wheelLight${place}`, false), to({ scale: 1 }, 160)], [place === 2 ? 'winAnim' : 'win']: won },
        },
        halo(150, '#ffe27a', { id: `wheelLight${place}`, hidden: true, blend: 'add' }),
        miniature(wheelTints[place]!, 82),
      ),
      row(
        { at: 'bottom', y: 16, size: ['own', 30], gap: 4 }, // below the bar
        sprite(`${assets}/star`, { size: [28, 28] }),
        text('', 'label-small', { id: `milestoneStarsAmount${place}`, fontSize: 24 }),
      ),
    ),
  );
};

const superStars = container(
  {
    id: 'superStar',
    size: [230, 96],
    states: {
      animOpen: to({ scale: [0.7, 1] }, 300, 'spring'),
      animOpenStars: [sound(`${assets}/pick-THIRD`), on('superStarIcon', to({ scale: [1.3, 1], angle: [-20, 0] }, 340, 'spring'))],
      simpleStars: on('superStarIcon', to({ scale: [1.2, 1] }, 260, 'spring')),
    },
  },
  button(
    'superStarBtn',
    { size: full },
    card({ ...night, light: '#2a9ae8' }, { edge: 'gold' }),
    sprite(`${assets}/super-star`, { id: 'superStarIcon', at: 'left', x: -8, size: [84, 86] }),
    text('', 'label', { id: 'superStarsTxt', at: 'top', x: 34, y: 8, size: [130, 40], fontSize: 30 }),
    row(
      { at: 'bottom', x: 34, y: -10, size: ['own', 30], gap: 0 },
      range(5).map((i) =>
        sprite('ui/star', {
          id: `superStarMark_${i}`,
          size: [29, 29],
          states: {
            default: to({ saturation: 0, brightness: 0.6 }),
            active: [to({ saturation: 1, brightness: 1 }), to({ scale: [1.5, 1] }, 260, 'spring')],
          },
        }),
      ),
    ),
  ),
);

const cards = scene(
  `${assets}/CardsSelectionScreen/sceneCardsSelectionScreen@.object`,
  container(
    { states: pageArriving('cardsHead', 'cardSetsMoves', 'cardsPanel') },
    ...sky,
    fill('#0c0430', { alpha: 0.35 }),
    container(
      { safe: true, upright: { margin: [0, 26, 0, 10] } },
      text('wos_title', 'title', {
        at: 'top left',
        x: 24,
        y: 4,
        size: [238, 62],
        align: 'left',
        fontSize: 48,
        gone: true,
        upright: { gone: false },
      }),
      row(
        { id: 'cardsHead', at: 'top', y: 10, size: ['96%', 72], gap: 12, upright: { y: 76, size: ['95%', 76] } },
        sprite('GlimCards/Card/mark-innerCircle', { id: 'innerCircleMark', size: [56, 56], stretch: 'fit', hidden: true }),
        text('wos_title', 'title', { size: ['100%', 62], align: 'left', fontSize: 46, upright: { gone: true } }),
        row(
          {
            id: 'cardsFilter',
            size: ['own', 60],
            gap: 8,
            states: showingOnly({ all: ['allChosen'], selected: ['selectedChosen'] }),
            state: 'all',
          },
          ...(['all', 'selected'] as const).map((name) =>
            button(
              name === 'all' ? 'showAllBtn' : 'showOnlySelectedBtn',
              { size: [116, 58] },
              card(night),
              card(golden, { id: `${name}Chosen` }),
              text(`wos_${name}`, 'label-small', { size: full, margin: [8, 4, 8, 6], fontSize: 23 }),
            ),
          ),
        ),
        captionButton('chooseForMeBtn', '', {
          textId: 'chooseForMeTxt',
          colour: 'blue',
          size: [230, 62],
          fontSize: 25,
          upright: { size: ['100%', 62] },
        }),
        roundButton('closeBtn', 'close', { colour: 'red', size: 62 }),
      ),
      container(
        {
          id: 'cardSetsMoves',
          margin: [16, 116, 16, 238], // the tip of `chooseForMeBtn` ends above the cards
          narrow: { margin: [16, 92, 16, 220] },
          upright: { margin: [10, 182, 10, 388] },
          states: {
            shown: to({ alpha: 1, y: 0 }),
            out: par(to({ alpha: 0 }, 160, 'in'), to({ y: 20 }, 160, 'in')),
            in: par(to({ alpha: [0, 1] }, 200), to({ y: [-20, 0] }, 220)),
          },
        },
        well({ size: full }),
        fadingList('cardSets', { size: full, margin: [10, 8, 18, 8], gap: 8, padding: 6 }),
        sideBar('cardSets', { x: -6 }),
      ),
      container(
        { id: 'cardsPanel', at: 'bottom', y: -8, size: ['98%', 204], upright: { size: ['97%', 350] } },
        card(night, { edge: 'gold' }),
        text('wos_intro', 'label-small', { id: 'introTxt', at: 'top', y: 14, size: ['94%', 34], fontSize: 25, hidden: true }),
        container(
          {
            at: 'left',
            x: 24,
            y: 34,
            size: ['52%', 110],
            narrow: { size: ['36%', 110] },
            upright: { at: 'top', x: -22, y: 80, size: ['81%', 110] },
          },
          progressBar('progressBar', { at: 'bottom', y: -30, size: ['100%', 28], colour: 'gold' }),
          row({ at: 'bottom', y: 0, size: ['100%', 110], gap: 0 }, range(3).map(milestone)),
          container(
            { id: 'prizeTxtHolder', at: 'top', y: -26, size: ['100%', 40] },
            container(
              {
                id: 'amountTooltip',
                at: 'left',
                size: [0, 40],
                hidden: true,
                states: {
                  hide: to({ visible: false }),
                  show: [
                    to({ visible: true }),
                    par(to({ scale: [0.5, 1] }, 240, 'spring'), to({ alpha: [0, 1] }, 100)),
                    wait(1400),
                    to({ alpha: 0 }, 300),
                  ],
                },
              },
              container(
                { size: [98, 38] },
                sprite('ui/badge-green', { size: full }),
                withIcon(`${assets}/star`, 28, text('', 'badge', { id: 'amountTooltipTxt', fontSize: 25 })),
              ),
            ),
          ),
        ),
        row(
          { at: 'right', x: -22, y: 18, size: ['own', 110], gap: 18, upright: { at: 'bottom', x: 0, y: -20 } },
          superStars,
          captionButton('continueBtn', 'wos_go', { size: [210, 96], fontSize: 46, upright: { size: [280, 100] } }),
        ),
      ),
    ),
  ),
);

const set = scene(
  `${assets}/CardsSelectionScreen/sceneCardSetItem.object`,
  column(
    { size: ['100%', 'own'], gap: 6 },
    row(
      { id: 'setHead', size: ['97%', 40], gap: 12 },
      sprite('ui/cards', { size: [40, 36], stretch: 'fit' }),
      text('', 'label', { id: 'setNameTxt', size: ['100%', 36], align: 'left', fontSize: 27 }),
    ),
    column({
      id: 'setCards',
      columns: 8,
      gap: 8,
      size: ['own', 'own'],
      scale: 0.85,
      narrow: { columns: 5, scale: 1 },
      upright: { columns: 4, scale: 0.91 },
    }),
  ),
);

// --- the invitation -----------------------------------------------------------------------------------------------

const title = scene(
  `${assets}/TitleScreen/sceneTitleScreen@.object`,
  container(
    { states: onStage('titleHead', 'titleWheel') },
    ...sky,
    rays(1800, '#c8a8ff', { alpha: 0.5 }),
    container(
      { size: [1100, 690], fit: 0.96, narrow: { size: [900, 690] }, upright: { size: [690, 1180] } },
      text('wos_title', 'shout', {
        id: 'titleHead',
        at: 'top',
        y: 8,
        size: [900, 120],
        fontSize: 88,
        upright: { y: 96, size: [680, 120] },
      }),
      container(
        { id: 'titleWheel', y: -46, size: [350, 350], scale: 0.88, upright: { scale: 1.6, y: -60 } },
        halo(760, '#ffe9a0', { alpha: 0.7 }),
        container(
          { size: full, states: { turns: forever(to({ angle: [0, 360] }, 20_000, 'linear')) }, state: 'turns' },
          sprite(`${assets}/disc-golden`, { size: full }),
        ),
        sprite(`${assets}/rim-golden`, { size: full }),
        sprite(`${assets}/super-star`, { size: [200, 206], ...floating(8) }),
        glint(130, { x: 90, y: -120 }, 2200),
      ),
      container(
        { at: 'bottom', y: -122, size: [580, 74], upright: { y: -130, size: [620, 100] } },
        sprite('ui/field', { size: full }),
        text('wos_invitation', 'body', { size: full, margin: [34, 6, 34, 8], wrap: true, fontSize: 25 }),
      ),
      captionButton('startBtn', 'wos_start', { at: 'bottom', y: -2, size: [320, 96], fontSize: 48 }),
    ),
    closeButton('closeBtn', { x: -24, y: 24, safe: true }),
  ),
);

// --- the wheels ---------------------------------------------------------------------------------------------------

/** Tells of every peg that passes the arrow, on a way of so many degrees. */
function pegs(degrees: number, ms: number, ease: 'in' | 'out' | 'linear'): Step {
  const curve = ease === 'linear' ? (part: number) => part : curves[ease];
  const timeOf = (share: number): number => {
    let [low, high] = [0, 1];
    for (let i = 0; i < 24; i++) {
      const middle = (low + high) / 2;
      if (curve(middle) < share) low = middle;
      else high = middle;
    }
    return low * ms;
  };
  const times = range(Math.floor(degrees / (360 / sectors))).map((i) => timeOf(((i + 0.5) * (360 / sectors)) / degrees));
  return times.flatMap((time, i) => [wait(time - (times[i - 1] ?? 0)), raise('arrowHit')]);
}
interface Names {
  readonly started: string;
  readonly looped: string;
  readonly stopped: string;
}
/** `ticks`: whether the pegs are heard. */
const turning = ({ started, looped, stopped }: Names, ticks: boolean): States => {
  const way = (degrees: number, ms: number, ease: 'in' | 'out' | 'linear') =>
    par(to({ angle: [0, degrees] }, ms, ease), ...(ticks ? [pegs(degrees, ms, ease)] : []));
  return {
    rest: to({ angle: 0 }),
    start: [way(360, 900, 'in'), raise(started)],
    loop: [way(360, 560, 'linear'), raise(looped)],
    stop: [way(1080, 4300, 'out'), raise(stopped)],
  };
};

const cell = (i: number): SourceNode =>
  container(
    { id: `cell_${i}`, angle: (360 * i) / sectors },
    text('', 'label', { id: 'cellTxt', y: -232, size: [112, 38], fontSize: 31 }),
    holder('cellIcon', { y: -190, size: [60, 60], hidden: true }),
    container(
      {
        id: `updateCell_${i}`,
        size: [100, 90],
        y: -226,
        states: {
          update: [
            wait(i * 60),
            par(on('cellFlash', to({ alpha: [0, 1], scale: [0.3, 1.3] }, 140)), raise('newValueStatus')),
            on('cellFlash', to({ alpha: 0 }, 260)),
          ],
        },
      },
      sprite('fx/halo', { id: 'cellFlash', size: [170, 170], tint: '#fff6c8', blend: 'add', alpha: 0 }),
    ),
  );
const smallCell = (i: number): SourceNode =>
  container(
    {
      id: `smallCell_${i}`,
      angle: (360 * i) / smallSectors,
      states: {
        default: to({ brightness: 1, saturation: 1 }),
        statusDimmedAnim: [wait(i * 50), to({ brightness: 1.5 }, 90), to({ brightness: 1 }, 200)],
        win: repeat(4, to({ scale: 1.12 }, 120), to({ scale: 1 }, 140)),
      },
    },
    text('', 'label', { id: 'cellTxt', y: -106, size: [78, 40], fontSize: 33 }),
    holder('cellIcon', { y: -106, size: [50, 50], hidden: true }),
  );

/** A state for each metal, in which these parts show their pictures. */
const inMetals = (states: readonly string[], parts: Readonly<Record<string, string>>): States =>
  Object.fromEntries(
    states.map((state, i) => [
      state,
      Object.entries(parts).map(([id, name]) => on(id, to({ picture: `${assets}/${name}${wheelTints[i]}` }))),
    ]),
  );

const screen = scene(
  `${assets}/WheelScreen/sceneWheelScreen@.object`,
  container(
    {
      states: {
        show: [
          sound('popup-open'),
          par(to({ alpha: [0, 1] }, 200), on('wheelsScale', to({ scale: [0.4, 1], angle: [-60, 0] }, 680, 'spring'))),
        ],
        hide: [sound('popup-close'), to({ alpha: 0 }, 200, 'in')],
      },
    },
    ...sky,
    container(
      { size: [1240, 706], fit: 1, upright: { size: [706, 1330] } },
      container(
        {
          id: 'wheelsScale',
          x: -170,
          y: 22,
          size: [640, 640],
          narrow: { x: -130 },
          upright: { x: 0, y: -40, scale: 1.04 },
          states: { default: to({ scale: 1 }), scale: [to({ scale: 1.06 }, 180), to({ scale: 1 }, 320, 'spring')] },
        },
        rays(1300, '#c8a8ff', { alpha: 0.45 }),
        halo(960, '#e8d8ff', { alpha: 0.7 }),
        container(
          {
            id: 'baseType',
            at: 'bottom',
            y: 70,
            size: [760, 190],
            states: {
              baseDefault: on('base', to({ tint: '#8affb0' })),
              baseSilver: on('base', to({ tint: '#c8dcff' })),
              baseGolden: on('base', to({ tint: '#ffd84a' })),
            },
          },
          sprite('fx/halo', { id: 'base', size: full, blend: 'add' }),
        ),
        container(
          { id: 'bigWheel', states: inMetals(['default', 'silver', 'golden'], { bigDisc: 'disc', bigRim: 'rim', bigHub: 'hub' }) },
          container(
            { id: 'wheelMove', states: turning({ started: 'EndStartAnimation', looped: 'finishLoop', stopped: 'EndStopAnimation' }, true) },
            container({ id: 'bigCells' }, sprite(`${assets}/disc`, { id: 'bigDisc', size: [640, 640] }), range(sectors).map(cell)),
          ),
          container(
            {
              id: 'winShimmer',
              states: {
                off: on('bigBeam', to({ alpha: 0 })),
                ...Object.fromEntries(
                  Object.entries({ greenWin: '#c8ffb0', silverWin: '#d8e8ff', goldenWin: '#ffe25a' }).map(([name, tint]) => [
                    name,
                    on('bigBeam', to({ tint }), repeat(5, to({ alpha: 0.95 }, 100), to({ alpha: 0.15 }, 120)), to({ alpha: 0.8 }, 100)),
                  ]),
                ),
              },
            },
            sprite(`${assets}/beam`, { id: 'bigBeam', size: [640, 640], blend: 'add', alpha: 0 }),
          ),
          sprite(`${assets}/rim`, { id: 'bigRim', size: [640, 640] }),
          sprite(`${assets}/hub`, { id: 'bigHub', size: [190, 190] }),
        ),
        container(
          { id: 'smallWheel', size: [304, 304] },
          container(
            {
              id: 'innerWheelRotation',
              size: [300, 300],
              states: turning({ started: 'EndStartAnim', looped: 'FinishLoopAnim', stopped: 'EndStopAnim' }, false),
            },
            container({ id: 'smallCells' }, sprite(`${assets}/small`, { size: full }), range(smallSectors).map(smallCell)),
          ),
          sprite(`${assets}/small-rim`, { size: [304, 304] }),
          container({ id: 'cellContainer', states: { default: [], hides: [wait(200), raise('newValueStatus')] } }),
          sprite(`${assets}/hub`, { size: [136, 136] }),
          container(
            {
              id: 'superStarObject',
              size: [120, 124],
              states: {
                default: to({ scale: 1 }),
                ssWOStarHitStar: [sound(`${assets}/all`), to({ scale: [1.6, 1], angle: [-40, 0] }, 420, 'spring')],
              },
            },
            sprite('fx/halo', {
              id: 'superStarGlow',
              size: [420, 420],
              tint: '#8ad8ff',
              blend: 'add',
              alpha: 0,
              states: { off: to({ alpha: 0 }), playGlowAnim: [to({ alpha: 1, scale: [0.3, 1] }, 420), to({ alpha: 0 }, 420)] },
            }),
            sprite(`${assets}/super-star`, { size: full }),
          ),
        ),
        container(
          {
            id: 'arrowKick',
            at: 'top',
            y: -52,
            size: [84, 116],
            pivot: 'top',
            states: { rest: to({ angle: 0 }), hit: [to({ angle: -18 }, 40), to({ angle: 0 }, 160, 'spring')] },
          },
          container(
            { id: 'arrowType', states: inMetals(['arrowDefault', 'arrowSilver', 'arrowGolden'], { arrow: 'pointer' }) },
            sprite(`${assets}/pointer`, { id: 'arrow', size: full }),
          ),
        ),
      ),
      column(
        { x: 420, y: 10, size: [330, 'own'], gap: 22, narrow: { x: 380 }, upright: { x: 0, y: 440, size: [640, 'own'], gap: 14 } },
        container(
          {
            id: 'additionalMultiplier',
            size: [230, 150],
            states: {
              default: [],
              playAdditionalMultiplierAnim: [
                raise('startEventTransition'),
                on('multiplierLight', to({ alpha: 0.5 })),
                par(to({ scale: [0.3, 1] }, 420, 'spring'), to({ alpha: [0, 1] }, 160)),
              ],
            },
          },
          halo(320, '#ffd84a', { id: 'multiplierLight', alpha: 0 }),
          text('', 'shout', { id: 'multiplierTxt', size: full, fontSize: 96 }),
        ),
        // An island may float behind it.
        container(
          { size: [300, 124], upright: { size: [440, 68] } },
          card(night),
          text('', 'title', { id: 'wheelTitleTxt', size: full, margin: [14, 8, 14, 10], wrap: true, fontSize: 42 }),
        ),
        captionButton('spinBtn', 'wos_spin', { size: [300, 104], fontSize: 56, hidden: true }),
      ),
    ),
    purse,
  ),
);

/** They float beside the prize, the same on both of its sides. */
const starsBeside = (side: -1 | 1): SourceNode[] =>
  [
    { name: 'star', size: 104, lying: [350, -130], upright: [270, -310] },
    { name: 'super-star', size: 72, lying: [450, 0], upright: [290, -60] },
    { name: 'star', size: 84, lying: [360, 130], upright: [265, 350] },
  ].map(({ name, size, lying, upright }, i) =>
    container(
      { x: side * lying[0]!, y: lying[1]!, size: [size, size], upright: { x: side * upright[0]!, y: upright[1]! } },
      sprite(`${assets}/${name}`, { size: full, stretch: 'fit', ...floating(9, 3000, (i + side) / 5 + 0.4) }),
    ),
  );

const winning = scene(
  `${assets}/WinningScreen/sceneWinningScreen@.object`,
  container(
    { states: onStage('wonHead', 'wonPrize') },
    stage('blue', confetti()),
    container(
      { size: [1040, 680], fit: 0.96, upright: { size: [680, 1180] } },
      text('wos_won', 'shout', { id: 'wonHead', at: 'top', y: 10, size: [800, 130], fontSize: 100, upright: { size: [660, 130], y: 60 } }),
      container(
        { id: 'wonPrize', margin: [0, 140, 0, 124], upright: { margin: [0, 200, 0, 170] } },
        starsBeside(-1),
        starsBeside(1),
        row(
          { size: ['own', 'own'], gap: 40, fit: 1, upright: { flow: 'down' } },
          row({ id: 'wonRewards', size: ['own', 'own'], gap: 20, scale: 2.6, upright: { scale: 4.4 } }),
          holder('wonMachine', { size: [168, 234], hidden: true }),
        ),
      ),
      row(
        { at: 'bottom', y: -16, size: ['own', 100], gap: 24, upright: { flow: 'down', size: ['own', 'own'], y: -60 } },
        captionButton('playMachineBtn', 'wos_playMachine', { colour: 'blue', size: [300, 92], hidden: true }),
        captionButton('collectBtn', '', { textId: 'collectTxt', size: [340, 100] }),
      ),
    ),
  ),
);

export default [cards, set, title, screen, winning];
