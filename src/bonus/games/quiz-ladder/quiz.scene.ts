/*
 * Describes the look of the quiz ladder as data: for each skin a stage and four win popups. Small
 * functions build the rungs, answers, helps and covering layers from an index or a skin, and
 * `stage` puts them together. Nothing here decides the game. Many nodes begin empty, hidden or
 * untouchable and carry ids and named states by which they are filled and moved, so an id or a
 * state name can't be changed here alone. The skins, for one, name some of the jackpot texts by
 * id.
 */
import {
  button,
  container,
  fill,
  full,
  type Look,
  looks,
  on,
  par,
  progress,
  repeat,
  row,
  scene,
  sound,
  type SourceNode,
  speaker,
  sprite,
  type States,
  text,
  to,
  visibleOnly,
} from '../../../engine/scenes/source.ts';
import { captionButton, closeButton, roundButton } from '../../../framework/look/buttons.ts';
import { coinShower } from '../../../framework/look/particles.ts';
import { cover, floating, halo } from '../../../framework/look/parts.ts';
import { range } from '../../../runtime/numbers.ts';
import { beams, glow, moment } from '../../look/moment.ts';
import { explained, safeRoom, soundState, worldWith } from '../../look/parts.ts';
import { highlightedLadderPoints, letters } from './model.ts';
import { type QuizLadderSkin, skins } from './skins.ts';

/** What is different between the two shows. */
interface ShowLook {
  /**
   * Colours the halo behind the stage, and the beams and glow of the ordinary win popup. The
   * jackpot popups bring their own colours.
   */
  readonly tint: string;
  /**
   * Ends the sprite name of the answers' plain plates, as in `ui/panel-blue`.
   */
  readonly panel: 'blue' | 'pink';
  /**
   * A text key, not the title itself.
   */
  readonly title: string;
}
/**
 * Matched to `skins` by position, so both lists must keep the same order and length.
 */
const shows: readonly ShowLook[] = [
  { tint: '#5a9cff', panel: 'blue', title: 'quiz_title_0' },
  { tint: '#ff6ab0', panel: 'pink', title: 'quiz_title_1' },
];

/**
 * Keyed by rung, counted from 0. These must be the rungs for which the skins name live jackpot
 * texts: `txt_1`, `txt_4` and `txt_7`.
 */
const jackpotNames: Readonly<Record<number, string>> = { 1: 'minor', 4: 'major', 7: 'grand' };
/** From the lowest rung at the foot to the grand jackpot. */
function rung(i: number, assets: string): SourceNode {
  // Undefined on an ordinary rung, which gets a purple panel, its number counted from 1 and a text
  // called `jackpot_win_txt_`. A jackpot rung gets a gold panel, a badge instead of the number,
  // and a text called `txt_`, so the two kinds have to be filled through different ids.
  const jackpot = jackpotNames[i];
  // Rungs are placed upwards from the foot of the panel, 69 apart at a height of 64, which leaves
  // a gap of 5: rung 0 has y -14 and rung 7 has -14 - 7 * 69 = -497. `win_static` shows at once
  // the green filling that `win_anim` fades in before it pulses, so both end in the same look.
  return container(
    {
      id: `jackpot_win_anim_${i}`,
      at: 'bottom',
      y: -14 - i * 69,
      size: [286, 64],
      upright: { size: [420, 64] },
      states: {
        win_static: on('won', to({ alpha: 1 })),
        win_anim: [
          on('won', to({ alpha: 1 }, 160)),
          repeat(3, to({ scale: 1.1, brightness: 1.3 }, 130), to({ scale: 1, brightness: 1 }, 180)),
        ],
      },
    },
    sprite(jackpot ? 'ui/panel-gold' : 'ui/panel-purple', { size: full }),
    container({ id: 'won', alpha: 0 }, sprite('ui/progress-green', { size: full, margin: 9, alpha: 0.75 })),
    jackpot
      ? sprite(`${assets}/${jackpot}`, { at: 'left', x: -22, size: [82, 82] })
      : text(String(i + 1), 'label', { at: 'left', x: 14, size: [44, 40], fontSize: 30 }),
    text('', jackpot ? 'label' : 'amount', {
      id: jackpot ? `txt_${i}` : `jackpot_win_txt_${i}`,
      at: 'right',
      x: -18,
      size: [200, 46],
      fontSize: 36,
    }),
    container(
      {
        id: `arrow_anim_${i}`,
        at: 'left',
        x: -48,
        size: [56, 56],
        alpha: 0,
        states: { anim: [to({ alpha: 1 }), repeat(Infinity, to({ x: 12 }, 300), to({ x: 0 }, 300))], default: to({ alpha: 0 }, 120) },
      },
      sprite(`${assets}/arrow`, { size: full }),
    ),
    highlightedLadderPoints.includes(i) &&
      looks(
        { id: `point_${i}`, at: 'right', x: 20, size: [44, 44] },
        { default: sprite('ui/star-empty', { size: full }), static_point: sprite('ui/star', { size: full }) },
      ),
  );
}

/**
 * Serve both as ids of the coloured plates in an answer and as the names by which the states
 * choose one. With no name given, the plates stay hidden and the plain panel is seen.
 */
const colours = ['gold', 'green', 'red'];
/** The answer's plate, or one that says what has become of it. */
const inColour = (shown?: string) => visibleOnly(colours, shown);
/**
 * The four answers are built once, so a state has to set again what an earlier one may have
 * changed. `up` restores opacity, scale and brightness; `marked`, `win` and `lose` restore the
 * opacity that `default` lowers to 0.25. `intro`, `up` and `default` take the colour away, whereas
 * the outros leave it, so that an answer fades out in the colour it had.
 */
const answerStates: States = {
  intro: [inColour(), to({ scaleX: [0.2, 1], alpha: [0, 1] }, 360, 'spring')],
  up: [inColour(), to({ alpha: 1, scale: 1, brightness: 1 })],
  marked: [sound('button'), inColour('gold'), to({ alpha: 1 }), to({ scale: 1.04 }, 160, 'spring')],
  win: [inColour('green'), to({ alpha: 1 })],
  lose: [inColour('red'), to({ alpha: 1 }), repeat(3, to({ x: -8 }, 50), to({ x: 8 }, 70)), to({ x: 0 }, 50)],
  win_anim: [inColour('green'), repeat(4, to({ brightness: 1.4 }, 110), to({ brightness: 1 }, 150))],
  right_anim: [inColour('green'), repeat(4, to({ scale: 1.05 }, 160), to({ scale: 1 }, 220))],
  outro: to({ alpha: 0 }, 220),
  win_outro: to({ alpha: 0 }, 320),
  lose_outro: to({ alpha: 0 }, 320),
  default: [inColour(), to({ alpha: 0.25 }, 260)],
};

/**
 * Layers from back to front: the plain panel, three hidden plates, the letter and two texts. The
 * plates take their colour as id, since the states look them up by it; gold uses a panel sprite,
 * the others button sprites. The first text starts at 64, just past the letter, which ends at 14 +
 * 46 = 60. `i` must be 0 to 3, as there are only four letters.
 */
const answer = (i: number, { panel }: ShowLook): SourceNode =>
  button(
    `interact_item_${i}`,
    { size: [336, 80], alpha: 0, touchable: false, states: answerStates, upright: { size: [318, 96] } },
    sprite(`ui/panel-${panel}`, { size: full }),
    colours.map((colour) => sprite(colour === 'gold' ? 'ui/panel-gold' : `ui/button-${colour}`, { id: colour, size: full, hidden: true })),
    container(
      { at: 'left', x: 14, size: [46, 46] },
      sprite('ui/burst-gold', { size: full }),
      text(letters[i]!, 'label', { size: [34, 32], fontSize: 26 }),
    ),
    text('', 'label', { id: `answer_txt_${i}`, at: 'left', x: 64, size: [190, 46], fontSize: 29 }),
    text('', 'label', { id: `item_0_txt_${i}`, at: 'right', x: -10, size: [68, 34], fontSize: 28 }),
  );

/** Poll, hidden answers and best guess. */
function help(i: number, assets: string): SourceNode {
  // The index decides what is inside: only 0 has the four vote bars, and its icon is smaller and
  // moved up to make room for them; only 2 has a letter and a text beside it; 1 is just the icon.
  // `win_static` sets at once the values at which `win_anim` ends, scale 1.06 and light 0.9, so a
  // help looks the same whether or not it was animated. `default` goes back to the dim, smaller
  // look with the light out.
  return container(
    {
      id: `help_${i}`,
      size: [132, 132],
      states: {
        start_anim: par(to({ alpha: [0, 1] }, 140), to({ scale: [0.3, 1] }, 380, 'spring')),
        glow: [sound('coin'), on('light', to({ alpha: [1, 0] }, 480))],
        hide: to({ brightness: 0.4, scale: 0.88 }, 160),
        win_anim: [
          to({ brightness: 1 }),
          on('light', to({ alpha: 0.9 }, 160)),
          to({ scale: 1.2 }, 160),
          to({ scale: 1.06 }, 260, 'spring'),
        ],
        win_static: [to({ brightness: 1, scale: 1.06 }), on('light', to({ alpha: 0.9 }))],
        default: [to({ brightness: 0.4, scale: 0.88 }), on('light', to({ alpha: 0 }))],
      },
    },
    halo(220, '#ffe46a', { id: 'light', alpha: 0 }),
    sprite('ui/round-purple', { size: full }),
    sprite(`${assets}/help-${i}`, i ? { y: -2, size: [74, 74] } : { y: -22, size: [60, 60] }),
    i === 0 &&
      row(
        { y: 32, gap: 3, size: ['own', 34] },
        range(4).map((bar) =>
          container(
            { size: [17, 34] },
            sprite(`${assets}/votes`, { size: full, brightness: 0.3, alpha: 0.45 }),
            progress(`progress_bar_${bar}`, `${assets}/votes`, { size: full, toward: 'up' }),
          ),
        ),
      ),
    i === 2 &&
      container(
        { at: 'bottom', y: 12, size: [110, 40] },
        looks(
          { id: 'letters', at: 'left', size: [40, 40] },
          {
            none: container({}),
            ...Object.fromEntries(letters.map((letter) => [letter.toLowerCase(), text(letter, 'amount', { size: full, fontSize: 36 })])),
          },
        ),
        text('', 'label', { id: 'best_guess_txt', at: 'right', size: [66, 34], fontSize: 25 }),
      ),
  );
}

/**
 * Makes three states for each question from 0 to 8, such as `questions_3_intro`, `questions_3` and
 * `questions_3_outro`. All of them move the same node, and only the names differ from question to
 * question. The one without an ending sets at once the place and opacity that the intro reaches.
 */
const questionStates = Object.fromEntries(
  range(9).flatMap((question): [string, States[string]][] => [
    [`questions_${question}_intro`, par(to({ alpha: [0, 1] }, 180), to({ y: [-60, 0] }, 420, 'spring'))],
    [`questions_${question}`, to({ alpha: 1, y: 0 })],
    [`questions_${question}_outro`, to({ alpha: 0 }, 220)],
  ]),
);
/**
 * Shared by the final answer and walk away buttons, which begin fully transparent. After `anim`
 * has brought a button in, `outro` and `dim` only fade it to 0.35 and 0.55, and `up` brings it
 * back. None of these states changes whether the button can be touched; that has to be switched
 * separately.
 */
const coming: States = {
  anim: to({ alpha: [0, 1] }, 260),
  outro: to({ alpha: 0.35 }, 160),
  up: to({ alpha: 1, brightness: 1 }),
  dim: to({ alpha: 0.55 }),
};

/**
 * The dark layer behind both the walk-away question and the rules. The order of steps matters:
 * `show` makes the layer visible before it fades in, and `hide` fades it out before making it
 * invisible, or the fades would not be seen.
 */
const covering = (id: string, ...children: SourceNode[]): SourceNode =>
  container(
    {
      id,
      hidden: true,
      acceptTouch: true,
      states: {
        show: [to({ visible: true }), sound('popup-open'), to({ alpha: [0, 1] }, 200)],
        hide: [to({ alpha: 0 }, 160), to({ visible: false })],
      },
    },
    fill('#0a0220', { alpha: 0.76 }),
    children,
  );

/**
 * One arrow picture serves both directions: the button for the previous page turns it by 180
 * degrees. The look is spread last, so a caller can also replace the size or make the button
 * touchable from the start.
 */
const turnButton = (id: string, assets: string, look: Look) =>
  button(id, { size: [78, 78], touchable: false, ...look }, sprite(`${assets}/arrow`, { size: full }));

/**
 * Takes no skin, so both stages use this one description. The looks are keyed `minor` and `major`,
 * and the names also make the text ids `walk_away_minor_jackpot` and `walk_away_major_jackpot`,
 * which the skins' walk-away panel refers to. Grand has no row here and no text there. Both
 * buttons begin untouchable, even when the layer is shown.
 */
const walkAway = covering(
  'wolk_away_pop_up',
  container(
    { size: [680, 430], y: 60, fit: 0.93 },
    halo(460, '#ffe9a0', { at: 'top', y: -270, alpha: 0.8 }),
    sprite('ui/popup-purple', { size: full }),
    sprite('ui/coins-5', { at: 'top', y: -172, size: [280, 218], stretch: 'fit', ...floating(5) }),
    text('quiz_walk_away_title', 'title', { at: 'top', y: 50, size: [600, 60], fontSize: 46 }),
    text('', 'amount', { id: 'win_txt', y: -38, size: [600, 90], fontSize: 80 }),
    looks(
      { id: 'jack_pot_info', y: 46, size: [600, 70] },
      Object.fromEntries(
        ['minor', 'major'].map((name) => [
          name,
          row(
            { gap: 12, size: ['own', 50] },
            text(`quiz_safe_${name}`, 'label', { size: ['own', 40], fontSize: 26 }),
            text('', 'amount', { id: `walk_away_${name}_jackpot`, size: ['own', 46], fontSize: 36 }),
          ),
        ]),
      ),
    ),
    captionButton('btn_yes', 'quiz_yes', { at: 'bottom left', x: 60, y: -40, size: [260, 88], touchable: false }),
    captionButton('btn_no', 'quiz_no', { colour: 'blue', at: 'bottom right', x: -60, y: -40, size: [260, 88], touchable: false }),
  ),
);
/**
 * A still picture of a help for the rules. It has no id and no states, so it can't be mistaken for
 * the real one on the stage.
 */
const helpButton = (i: number, assets: string): SourceNode =>
  container({ size: [116, 116] }, sprite('ui/round-purple', { size: full }), sprite(`${assets}/help-${i}`, { y: -2, size: [72, 72] }));
/**
 * The page number also picks the text, `quiz_rules_0` for the first page, so pages and texts must
 * be counted alike. Upright, the text gets a narrower but taller box, 372 by 260 instead of 550 by
 * 150, and the pictures are enlarged.
 */
const rulesPage = (page: number, pictures: readonly SourceNode[]): SourceNode =>
  container(
    {},
    row({ at: 'top', y: 92, gap: 22, size: ['own', 116], upright: { y: 134, scale: 1.34 } }, pictures),
    text(`quiz_rules_${page}`, 'body', {
      at: 'bottom',
      y: -46,
      size: [550, 150],
      wrap: true,
      fontSize: 34,
      upright: { y: -58, size: [372, 260], scale: 1.18 },
    }),
  );
/** Three pages, to be turned by the arrows. */
const rules = (assets: string) => {
  // As large as a help button, so the rows of all three pages have the same height.
  const badge = (name: string) => sprite(`${assets}/${name}`, { size: [116, 116] });
  // The position is the page number: the hero on page 0, the three helps on page 1 and the
  // jackpots on page 2. Another entry would also need its own `quiz_rules_` text.
  const pages = [[badge('hero')], range(3).map((i) => helpButton(i, assets)), ['minor', 'major', 'grand'].map(badge)];
  return covering(
    'rules',
    explained(
      {},
      looks({ id: 'rules_pages' }, Object.fromEntries(pages.map((pictures, page) => [`page_${page}`, rulesPage(page, pictures)]))),
      turnButton('btn_previous', assets, { at: 'left', x: 20, y: 64, angle: 180 }),
      turnButton('btn_next', assets, { at: 'right', x: -20, y: 64 }),
      closeButton('btn_close_pages', { x: 14, y: -14, size: 66, touchable: false }),
    ),
  );
};

/**
 * Shifted left of the middle to leave the right side to the ladder. Upright it returns to the
 * middle and moves 330 down, as the ladder then stands at the top.
 */
const board: Look = { x: -106, size: [700, 700], narrow: { x: -108, scale: 0.72 }, upright: { x: 0, y: 330, size: [700, 700] } };

/**
 * Later children lie on top, so the walk-away question and the rules come last and cover
 * everything. Sounds missing from the small table fall back to the skin's help sound:
 * `help_1_selection` plays `${assets}/help`. Skins without voice-overs lack the nodes
 * `question_voice_over` and `items_appearing_on_screen` altogether. The title sits in two nested
 * containers so that the pulse of the inner one can return to scale 1 without undoing the 0.78
 * that `static_txt` leaves on the outer one. The start button is named like an answer, with the
 * number 9, well away from 0 to 3.
 */
const stage = ({ assetsTag: assets, withVoiceOvers }: QuizLadderSkin, look: ShowLook): SourceNode =>
  container(
    { id: 'game', states: { show: to({ alpha: [0, 1] }, 260), play: to({ alpha: 1 }) } },
    worldWith('bg_sound', assets),
    ['correct_answer', 'wrong_answer', 'question_starts', 'help_0_selection', 'help_1_selection', 'help_2_selection'].map((id) =>
      soundState(id, { correct_answer: 'level-up', wrong_answer: 'error', question_starts: `${assets}/question` }[id] ?? `${assets}/help`),
    ),
    soundState('intro_voice_over_sound', `${assets}/hello`),
    withVoiceOvers && [soundState('question_voice_over', `${assets}/host`), soundState('items_appearing_on_screen', `${assets}/help`)],
    halo(1300, look.tint, { alpha: 0.4 }),
    container(
      safeRoom,
      container(
        {
          id: 'ladder_panel',
          at: 'right',
          x: -16,
          size: [300, 580],
          narrow: { scale: 0.88, x: -16 },
          upright: { at: 'top right', x: -40, y: 44, size: [420, 580] },
          states: { start_anim: to({ x: [420, 0] }, 520, 'spring'), static: to({ x: 0 }) },
        },
        range(8).map((i) => rung(i, assets)),
      ),
      container(
        board,
        container(
          {
            id: 'start_logo_anim',
            at: 'top',
            y: 10,
            size: [700, 130],
            upright: { y: -34, size: [620, 90] },
            states: {
              anim: [sound('big-win', 0.5), to({ scale: [0.3, 1], alpha: [0, 1] }, 620, 'spring')],
              static_txt: to({ scale: 0.78, alpha: 1 }, 260),
            },
          },
          container(
            {
              id: 'win_logo_anim',
              states: { anim: repeat(3, to({ brightness: 1.5, scale: 1.06 }, 130), to({ brightness: 1, scale: 1 }, 170)) },
            },
            text(look.title, 'shout', { size: full, fontSize: 84 }),
          ),
        ),
        container(
          { id: 'questions', y: -86, size: [690, 150], alpha: 0, states: questionStates, upright: { y: -180, size: [656, 150] } },
          sprite('ui/panel-purple', { size: full }),
          text('', 'label', { id: 'question_txt', size: full, margin: [30, 16, 30, 20], fontSize: 37, wrap: true }),
        ),
        container(
          { y: 98, size: [690, 180], flow: 'down', columns: 2, gap: 16, upright: { y: 20, size: [656, 220] } },
          range(4).map((i) => answer(i, look)),
        ),
        captionButton('final_answer', 'quiz_final_answer', {
          at: 'bottom',
          x: 128,
          y: -12,
          size: [330, 92],
          touchable: false,
          states: coming,
          alpha: 0,
          upright: { x: 158, y: -60 },
        }),
        captionButton('walk_away', 'quiz_walk_away', {
          colour: 'blue',
          at: 'bottom',
          x: -204,
          y: -16,
          size: [276, 80],
          touchable: false,
          states: coming,
          alpha: 0,
          upright: { x: -178, y: -66 },
        }),
        captionButton('interact_item_9', 'quiz_start', {
          y: 110,
          size: [470, 130],
          fontSize: 56,
          upright: { y: 30 },
          hidden: true,
          touchable: false,
          states: {
            static: [to({ visible: true }), to({ alpha: [0, 1], scale: [0.5, 1] }, 420, 'spring')],
            hide: [to({ alpha: 0 }, 140), to({ visible: false })],
          },
        }),
      ),
      container(
        {
          at: 'left',
          x: 0,
          size: [132, 430],
          flow: 'down',
          gap: 16,
          narrow: { scale: 0.74, x: 6 },
          upright: { at: 'top left', x: 30, y: 116 },
        },
        range(3).map((i) => help(i, assets)),
      ),
      roundButton('rules_info_btn', 'help', {
        colour: 'blue',
        at: 'top left',
        x: 0,
        y: 16,
        size: 64,
        touchable: false,
        narrow: { x: 16 },
        upright: { x: 16 },
      }),
    ),
    walkAway,
    rules(assets),
  );

/**
 * One template for the ordinary win and the three jackpots. `hero` names the sprite and also sets
 * the coin shower, 7 for the ordinary win and 16 for a jackpot, but the node's id stays 'hero'
 * because the `show` state looks it up. Each shared `upright` is spread again inside its override,
 * since a bare `{ y: 85 }` would replace it whole and lose its other settings.
 */
const win = (path: string, assets: string, hero: string, title: string, tint: string): ReturnType<typeof scene> =>
  scene(
    path,
    container(
      {
        states: {
          show: [to({ alpha: [0, 1] }, 200), on('hero', to({ scale: [0.2, 1], angle: [-40, 0] }, 700, 'spring'))],
          hide: to({ alpha: 0 }, 180),
        },
      },
      cover('#14063c'),
      beams(tint, 0.65),
      glow(1000, tint),
      speaker('sound_win', 'big-win', { playing: true }),
      coinShower(hero === 'hero' ? 7 : 16),
      container(
        moment.page,
        container({ id: 'hero', ...moment.hero }, sprite(`${assets}/${hero}`, { size: full, ...floating(8) })),
        text(title, 'shout', { ...moment.title, y: 30, upright: { ...moment.title.upright, y: 85 } }),
        text('', 'amount', { id: 'txt_totalWin', ...moment.amount, upright: { ...moment.amount.upright, y: 340 } }),
        captionButton('btn_close', 'bonus_collect', { ...moment.button, touchable: true }),
      ),
    ),
  );

/**
 * Gives five scenes for each skin in one flat list. The popups take their paths from the same skin
 * fields, so a path changed in the skin stays the same on both sides.
 */
export default skins.flatMap((skin, i) => {
  const { assetsTag, bonusResourcePath, bonusPopupResourcePath, grandPopupResourcePath, majorPopupResourcePath, minorPopupResourcePath } =
    skin;
  const look = shows[i]!;
  return [
    scene(bonusResourcePath, stage(skin, look)),
    win(bonusPopupResourcePath, assetsTag, 'hero', 'bonus_well_played', look.tint),
    win(grandPopupResourcePath, assetsTag, 'grand', 'quiz_jackpot', '#ffcf3f'),
    win(majorPopupResourcePath, assetsTag, 'major', 'quiz_jackpot', '#c88aff'),
    win(minorPopupResourcePath, assetsTag, 'minor', 'quiz_jackpot', '#6ab8ff'),
  ];
});
