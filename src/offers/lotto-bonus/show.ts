/** The screen of both draws: the curtain, the globe, the balls that are won. */

import {
  type Child,
  container,
  forever,
  full,
  holder,
  type Look,
  on,
  par,
  raise,
  row,
  sound,
  type SourceNode,
  sprite,
  text,
  tiles,
  to,
  wait,
} from '../../engine/scenes/source.ts';
import { captionButton } from '../../framework/look/buttons.ts';
import { purse } from '../../framework/look/controls.ts';
import { coinShower, confetti, risingSparks } from '../../framework/look/particles.ts';
import { halo, rays, withIcon } from '../../framework/look/parts.ts';
import { card, type Theme } from '../../framework/look/theme.ts';
import { ballPlaces } from './values.ts';

type Show = 'free' | 'deluxe';
export const showThemes: Readonly<Record<Show, Theme>> = {
  free: { light: '#22c488', dark: '#034a38', accent: '#ff3a58', glow: '#e8ffb0' },
  deluxe: { light: '#f04a6c', dark: '#5c0628', accent: '#8a34e0', glow: '#ffe9a0' },
};

const stageOf = (show: Show, x: number): Child => [
  sprite(`LottoBonus/velvet-${show}`, { size: [2600, 2600], x, upright: { x: 0, y: -160 } }),
  show === 'deluxe' && coinShower(2),
  risingSparks(),
  tiles(`LottoBonus/swag-${show}`, { at: 'top', size: ['100%', 130], y: -22 }),
];

/** Balls whose letters are the name of the game. */
const marquee = (look: Look): SourceNode =>
  row(
    { gap: -6, ...look },
    [...'LOTTO'].map((letter, i) =>
      container(
        {
          size: [80, 80],
          states: { hop: forever(wait(i * 110), to({ y: -12 }, 160), to({ y: 0 }, 300, 'spring'), wait(3600 - i * 110)) },
          state: 'hop',
        },
        sprite(`LottoBonus/ball-${[0, 1, 4, 5, 6][i]!}`, { size: full }),
        text(letter, 'badge', { tint: '#3a0a50', size: [46, 46], fontSize: 40 }),
      ),
    ),
  );

const globe = (show: Show, look: Look, inFront: Child): SourceNode =>
  container(
    { id: 'globe', size: [600, 690], ...look },
    rays(1240, showThemes[show].glow, { alpha: 0.34, y: -40 }),
    halo(860, showThemes[show].glow, { alpha: 0.5, y: -40 }),
    // Down to the floor, however far that is. Upright, the deluxe one's offers stand there.
    sprite(`LottoBonus/podium-${show}`, {
      at: 'top',
      y: 667,
      size: [480, 1000],
      upright: show === 'free' ? { size: [690, 1000] } : { gone: true },
    }),
    sprite(`LottoBonus/pedestal-${show}`, { at: 'bottom', y: -2, size: [420, 170] }),
    sprite('LottoBonus/spout', { at: 'top', y: -14, size: [130, 78] }),
    container(
      { at: 'top', y: 34, size: [560, 560] },
      sprite('LottoBonus/glass-back', { size: full }),
      container(
        { id: 'ballAnim', scale: 0.95 },
        ballPlaces.map(([x, y], i) => holder(`ball_${i + 1}`, { x, y, size: [100, 100] })),
      ),
      sprite('LottoBonus/glass-front', { size: full }),
      inFront,
    ),
  );

/** Balls fall into the globe one after the other. */
const ballsArrive = par(
  ...ballPlaces.map((_, i) =>
    on(
      `ball_${i + 1}`,
      to({ alpha: 0 }),
      wait(260 + (ballPlaces.length - i) * 70),
      sound('LottoBonus/drop', 0.5),
      par(to({ alpha: 1 }, 80), to({ y: [-420, 0] }, 420, 'in')),
      to({ y: -16 }, 90),
      to({ y: 0 }, 150, 'in'),
    ),
  ),
);

/** Counts from the base to all that is won. */
export const winNumber = (look: Look): SourceNode =>
  container(
    {
      id: 'win_number',
      size: ['100%', 100],
      states: {
        static: to({ scale: 1 }, 100),
        anim: forever(sound('LottoBonus/count'), to({ scale: 1.05 }, 45), to({ scale: 1 }, 45)),
        end: [sound('LottoBonus/fanfare'), to({ scale: 1.25 }, 140), to({ scale: 1 }, 260, 'spring'), raise('hideOutroSkipBtn')],
      },
      ...look,
    },
    halo(480, '#ffd84a', { alpha: 0.5 }),
    withIcon('ui/coin', 72, text('', 'shout', { id: 'txt_win', size: ['own', 96], fontSize: 70 }), { fit: 0.86 }),
  );

/** Opens over the column beside the globe. */
export const resultPanel = (show: Show, size: readonly [number, number], look: Look, ...children: Child[]): SourceNode =>
  container(
    {
      id: 'result',
      size,
      hidden: true,
      states: {
        Show: [to({ visible: true }), par(to({ alpha: [0, 1] }, 160), to({ scale: [0.5, 1] }, 420, 'spring'))],
        Hide: [to({ alpha: 0 }, 140), to({ visible: false })],
      },
      ...look,
    },
    confetti({ y: 40 }),
    card(showThemes[show], { edge: 'gold' }, rays(Math.max(...size), '#ffffff', { alpha: 0.16 })),
    children,
    captionButton('btn_collect', 'lotto_collect', { at: 'bottom', y: 44, size: [300, 96], hidden: true }),
  );

const skipButton = container(
  {
    id: 'skipBtnContainer',
    at: 'bottom right',
    x: -20,
    y: -16,
    size: [150, 54],
    safe: true,
    hidden: true,
    upright: { at: 'bottom', x: 0, y: -52 },
    states: { show: to({ visible: true }), hide: to({ visible: false }) },
  },
  captionButton('skipBtn', 'lotto_skip', { colour: 'blue', size: full }),
);

/** Sets the balls going. */
export const shuffleBox = (show: Show, look: Look, title: SourceNode, ...more: Child[]): SourceNode =>
  container(
    {
      hidden: true,
      ...look,
      states: {
        show: [to({ visible: true }), to({ alpha: [0, 1], scale: [0.4, 1] }, 420, 'spring')],
        restoring: [to({ visible: true }), to({ alpha: 1 })],
        hide: [to({ alpha: 0 }, 140), to({ visible: false })],
      },
    },
    title,
    container(
      {
        y: 36,
        size: [294, 108],
        upright: { y: 20, size: [340, 118] },
        state: 'call',
        states: { call: forever(to({ scale: 1.05 }, 500), to({ scale: 1 }, 500)) },
      },
      halo(500, showThemes[show].glow, { alpha: 0.5 }),
      captionButton('btnShuffle', 'lotto_shuffle', { size: [294, 108], fontSize: 46, upright: { size: [340, 118] } }),
    ),
    more,
  );

interface ShowLook {
  /** How far the globe stands from the middle of a lying screen. */
  readonly x: number;
  readonly marquee: Look;
  readonly globe: Look;
  readonly inGlobe?: Child;
  /** What the screen tells when its balls have come. */
  readonly introEnds: readonly string[];
}

/** `children` stand beside the globe; the one named "intro" comes with it. */
export const showScreen = (show: Show, look: ShowLook, children: Child, above: Child = []): SourceNode =>
  container(
    {
      states: {
        show: [sound('popup-open'), to({ alpha: [0, 1] }, 220)],
        hide: [sound('popup-close'), to({ alpha: 0 }, 220, 'in')],
      },
    },
    stageOf(show, look.x),
    container(
      {
        id: 'lottobonus',
        size: [1240, 706],
        fit: 1,
        narrow: { fit: 0.97 },
        upright: { size: [706, show === 'deluxe' ? 1460 : 1330] }, // the deluxe one has a notice below
        states: {
          introAnimationLottoBonus: [
            par(
              on('globe', to({ scale: [0.4, 1] }, 520, 'spring')),
              on('intro', to({ scale: 0 }), wait(320), to({ scale: [0.4, 1] }, 400, 'spring')),
              ballsArrive,
            ),
            look.introEnds.map((event) => raise(event)),
          ],
          static: on('globe', to({ angle: 0 })),
          shuffleAnimationLottoBonus: on('globe', forever(to({ angle: 0.7 }, 60), to({ angle: -0.7 }, 60))),
          summaryAnimationLottoBonus: [on('globe', to({ angle: 0 }, 80)), raise('showOutroSkipBtn')],
          summaryAnimationMulti: on('win_number', to({ scale: [1.5, 1] }, 400, 'spring')),
        },
      },
      marquee(look.marquee),
      globe(show, { x: look.x, y: 8, ...look.globe }, look.inGlobe),
      children,
    ),
    // In front of all that stands on the stage. The deluxe one has its notice there.
    show === 'free' && tiles('LottoBonus/footlight', { at: 'bottom', size: ['100%', 60], acceptTouch: false }),
    // The balance hangs before the curtain's fringe on a sign of its own.
    { ...purse, kind: 'container', children: [card(showThemes[show], { edge: 'gold', size: full, margin: [-18, -7, -10, -7] })] },
    purse,
    skipButton,
    above,
  );
