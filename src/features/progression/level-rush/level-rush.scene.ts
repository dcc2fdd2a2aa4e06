import {
  button,
  clip,
  column,
  container,
  fill,
  forever,
  full,
  holder,
  type Look,
  looks,
  on,
  par,
  raise,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
} from '../../../engine/scenes/source.ts';
import { arena } from '../../../framework/look/arena.ts';
import { captionButton, roundButton } from '../../../framework/look/buttons.ts';
import { tip } from '../../../framework/look/controls.ts';
import { badge, floating, halo, progressBar, withIcon } from '../../../framework/look/parts.ts';
import { card, golden, well } from '../../../framework/look/theme.ts';
import { tick } from '../../../framework/look/tiles.ts';
import { dusk, heat, logo, page, step } from './theme.ts';

const part = (name: string, root: SourceNode) => scene(`LevelRush/${name}.object`, root);

/** The two pages lie side by side, and move as one. */
const scroll = container(
  {
    id: 'progressScroll',
    size: full,
    states: {
      firstScreen: [raise('StartedScrollAnimation'), sound('LevelRush/rush'), to({ x: 0 }, page.turnMs), raise('ShowedBtnYourGoal')],
      secondScreen: [raise('StartedScrollAnimation'), to({ x: -page.width }, page.turnMs), raise('ShowedBtnYouAreHere')],
    },
  },
  sprite('LevelRush/road', { size: full }),
  sprite('LevelRush/road', { size: full, x: page.width }),
  row({ id: 'levels', at: 'left', size: ['own', '100%'] }),
);

const boardLine = (picture: string, caption: string, look: Look = {}) =>
  row(
    { at: 'top', gap: 10, size: ['94%', 96], ...look },
    sprite(picture, { size: [66, 66] }),
    text(caption, 'body', { size: ['100%', 92], wrap: true, align: 'left', fontSize: 23 }),
  );

const rule = (picture: string, caption: string) =>
  card(
    dusk,
    { size: ['100%', '100%'] },
    halo(330, dusk.glow, { at: 'top', y: -44, alpha: 0.6 }),
    sprite(picture, { at: 'top', y: 26, size: [190, 190] }),
    text(caption, 'body', { at: 'bottom', y: -16, size: ['88%', 220], wrap: true, fontSize: 30 }),
  );

const popup = part(
  'sceneLevelRush@',
  arena(
    {
      theme: dusk,
      title: 'levelRush_title',
      hero: 'LevelRush/hero',
      backdrop: 'LevelRush/skyline',
      side: [
        card(
          dusk,
          { at: 'top', size: ['100%', 112] },
          text('', 'body', { id: 'goalTxt', size: full, margin: [22, 10, 22, 12], wrap: true, fontSize: 26 }),
        ),
        captionButton('videoBtn', 'levelRush_video', { colour: 'blue', at: 'bottom', size: [260, 66], fontSize: 24 }),
      ],
    },
    column(
      { size: full, gap: 14 },
      progressBar('wayProgress', {
        size: ['100%', 44],
        colour: 'gold',
        caption: text('', 'label-small', { id: 'wayProgressTxt', fontSize: 23 }),
      }),
      well(
        { size: ['100%', '100%'], narrow: { size: ['100%', 286] }, upright: { size: ['100%', 316] } },
        container({ size: [page.width, page.height], fit: 0.985 }, clip({}, scroll)),
      ),
      container(
        { size: ['100%', 66] }, // one at a time
        captionButton('btnYouAreHere', 'levelRush_youAreHere', { colour: 'blue', size: [330, 66], fontSize: 28 }),
        captionButton('btnYourGoal', 'levelRush_yourGoal', { colour: 'gold', size: [330, 66], fontSize: 28 }),
      ),
      card(
        dusk,
        { size: ['100%', '100%'], gone: true, narrow: { gone: false } },
        boardLine('LevelRush/star', 'levelRush_ruleStars', { at: 'middle', size: ['92%', 96] }),
      ),
      row(
        { size: ['100%', '100%'], gap: 14, gone: true, upright: { gone: false } },
        rule('LevelRush/star', 'levelRush_ruleStars'),
        rule('LevelRush/star-heat', 'levelRush_ruleHeat'),
      ),
    ),
  ),
);

const starPicture = (name: string) =>
  container({}, halo(140, dusk.glow, { alpha: 0.6 }), sprite(`LevelRush/${name}`, { size: full, stretch: 'fit' }));
const star = part(
  'sceneStar',
  container(
    { size: [step, page.height] },
    looks(
      { id: 'levelStop', at: 'bottom', y: -34, size: [62, 50] },
      {
        ahead: card(dusk),
        passed: card(golden),
        here: container(
          {},
          halo(150, dusk.glow),
          card(golden, { edge: 'gold' }),
          sprite('LevelRush/runner', { at: 'bottom', y: 40, size: [58, 50], ...floating(5, 900) }),
        ),
      },
    ),
    text('', 'label', { id: 'starLevelTxt', at: 'bottom', y: -40, size: [54, 38], fontSize: 27 }),
    button(
      'starBtn',
      { at: 'top', y: 6, size: [126, 230] },
      container(
        {
          id: 'starStatus',
          size: full,
          state: 'ahead',
          states: {
            ahead: ['starGlow', 'starCall', 'starTick'].map((id) => visible(id, false)),
            reached: [
              visible('starTick', false),
              visible('starGlow'),
              visible('starCall'),
              on('starFace', to({ alpha: 1 }), forever(to({ scale: 1.12 }, 380), to({ scale: 0.98 }, 380))),
            ],
            collected: [
              visible('starGlow', false),
              visible('starCall', false),
              on('starTick', to({ visible: true }), to({ scale: [1.8, 1] }, 300, 'spring')),
              par(on('starFace', to({ alpha: 0.5, scale: 1 })), sound('LevelRush/reached')),
            ],
          },
        },
        halo(150, '#ffe27a', { id: 'starGlow', y: -28 }),
        container(
          { id: 'starFace', at: 'top', y: 20, size: [116, 116] },
          looks({ id: 'star' }, { none: container({}), regular: starPicture('star'), heat: starPicture('star-heat') }),
        ),
        container(
          { at: 'bottom', size: [110, 56] },
          sprite('ui/field', { size: full }),
          text('', 'number', { id: 'starPrizeTxt', size: full, margin: [8, 2, 8, 4], fontSize: 40 }),
        ),
        container(
          { id: 'starCall', at: 'bottom', size: [114, 56] },
          sprite('ui/badge-green', { size: full }),
          text('levelRush_take', 'badge', { size: full, margin: [8, 2, 8, 4], fontSize: 30 }),
        ),
        tick(52, { id: 'starTick', at: 'top right', y: 100 }),
      ),
    ),
  ),
);

const tooltip = part(
  'sceneStarTooltip',
  container(
    {},
    fill('#0a0220', {
      size: ['200%', '200%'],
      states: { show: to({ alpha: [0, 0.55] }, 220) },
      state: 'show',
    }),
    tip(
      dusk,
      { id: 'bubble', width: 370 },
      container(
        { size: ['100%', 48] },
        withIcon('ui/coin', 42, text('', 'amount', { id: 'prizeTxt', fontSize: 38 }), { id: 'prize' }),
        roundButton('tooltipInfoBtn', 'info', { colour: 'blue', at: 'right', size: 48 }),
      ),
      looks(
        { id: 'starsTooltips', size: ['100%', 136] },
        {
          didorovoTooltip: row(
            { gap: 14 },
            sprite('LevelRush/ball', { size: [104, 104] }),
            text('levelRush_board', 'body', { size: ['100%', 100], wrap: true, align: 'left', fontSize: 27 }),
          ),
          didorovoHeatTooltip: container(
            {},
            boardLine('LevelRush/ball-heat', 'levelRush_heatBoard', { size: ['100%', 62] }),
            card(
              heat,
              { at: 'bottom left', size: [96, 66], edge: 'gold' },
              sprite('LevelRush/ball-heat', { at: 'left', x: 4, size: [50, 50] }),
              text('', 'amount', { id: 'jackpotsNumberTxt', at: 'right', x: -8, size: [36, 50], fontSize: 38 }),
            ),
            row({ id: 'rewardPins', at: 'bottom right', x: -6, gap: 10, size: ['own', 66] }),
          ),
        },
      ),
    ),
  ),
);
const pin = part('sceneRewardPin', button('pinBtn', { size: [56, 66] }, holder('pinIcon', { size: full })));

const indication = scene(
  'LevelRushIcon/sceneIndication.object',
  button(
    'levelRushBtn',
    { size: [76, 60] },
    sprite(logo, { at: 'top', y: -4, size: [50, 50] }),
    container(
      { at: 'bottom', y: 3, size: [88, 26] },
      sprite('ui/field', { size: full }),
      text('', 'label-small', { id: 'levelRushTimeTxt', size: full, margin: [3, 0, 3, 1] }),
    ),
    badge('levelRushBadge', '1', { at: 'top right', x: 2, y: -4, hidden: true }),
  ),
);

export default [popup, star, tooltip, pin, indication];
