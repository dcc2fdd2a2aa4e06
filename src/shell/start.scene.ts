import { column, container, full, row, scene, type SourceNode, sprite, text, to, forever } from '../engine/scenes/source.ts';
import { captionButton, roundButton } from '../framework/look/buttons.ts';
import { glint, halo, progressBar, rays } from '../framework/look/parts.ts';

/** The harbour at night, with the game's name in the light. */
const harbour = (logoWidth: number, logoY: number, ...inFront: SourceNode[]): SourceNode =>
  container(
    {},
    sprite('ui/harbour', { fit: 'cover', upright: { gone: true } }),
    sprite('ui/harbour-upright', { fit: 'cover', gone: true, upright: { gone: false } }),
    container(
      { at: 'top', y: logoY, size: [logoWidth, logoWidth * 0.375], safe: true, narrow: { scale: 0.94 }, upright: { y: 170, scale: 0.78 } },
      rays(1300, '#ffd0f4', { alpha: 0.25, turnMs: 60_000 }),
      halo(1100, '#ff7ad9', { alpha: 0.35 }),
      sprite('start/logo', {
        size: full,
        states: { breathe: forever(to({ scale: 1.015 }, 2400, 'linear'), to({ scale: 1 }, 2400, 'linear')) },
        state: 'breathe',
      }),
      glint(90, { at: 'top', x: logoWidth * 0.42, y: 20 }, 3400),
      glint(64, { at: 'left', x: logoWidth * 0.03 }, 4300),
    ),
    inFront,
  );

const treasures = row(
  { at: 'bottom', y: -148, gap: 22, size: ['own', 170], narrow: { scale: 0.9 }, upright: { y: -300, scale: 0.86 } },
  (
    [
      ['start/bell', -10],
      ['start/seven', -6],
      ['ui/coins-5', 0],
      ['start/cherry', 6],
      ['start/diamond', 10],
    ] as const
  ).map(([picture, angle], i) =>
    container(
      { size: angle ? [124, 130] : [220, 172], at: 'bottom' },
      halo(200, '#ffd0f4', { alpha: 0.5 }),
      sprite(picture, {
        size: full,
        angle,
        states: { sway: forever(to({ y: [0, -7] }, 1300 + i * 110, 'linear'), to({ y: 0 }, 1300 + i * 110, 'linear')) },
        state: 'sway',
      }),
    ),
  ),
);

const loading = scene(
  'Start/sceneLoading.object',
  harbour(
    860,
    46,
    treasures,
    column(
      { at: 'bottom', y: -18, gap: 8, size: ['own', 'own'], upright: { y: -80 } },
      progressBar('progress', { size: [600, 40], colour: 'gold', caption: text('0%', 'label-small', { id: 'percentTxt', fontSize: 24 }) }),
      text('', 'body', { id: 'statusTxt', size: [660, 28] }),
      text('', 'small', { id: 'tipTxt', size: [660, 24] }),
    ),
  ),
);

const login = scene(
  'Start/sceneLogin.object',
  harbour(
    800,
    34,
    sprite('ui/coins-4', { at: 'bottom left', x: 24, y: -20, size: [330, 258], narrow: { scale: 0.7, x: -10 }, upright: { gone: true } }),
    sprite('ui/coins-6', { at: 'bottom right', x: -24, y: -20, size: [330, 258], narrow: { scale: 0.7, x: 10 }, upright: { gone: true } }),
    column(
      { at: 'bottom', y: -62, gap: 14, size: [420, 'own'], safe: true, upright: { y: -240, scale: 1.2 } },
      captionButton('facebookBtn', 'login_facebook', { colour: 'blue', icon: 'friends', size: ['100%', 72], fontSize: 28 }),
      captionButton('googleBtn', 'login_google', { colour: 'green', icon: 'pad', size: ['100%', 72], fontSize: 28 }),
      captionButton('guestBtn', 'login_guest', { colour: 'gold', icon: 'person', size: ['100%', 72], fontSize: 30 }),
    ),
    text('login_terms', 'small', { at: 'bottom', y: -20, size: [660, 26], upright: { y: -180 } }),
    roundButton('languageBtn', 'globe', { at: 'top right', x: -36, y: 36, size: 84 }),
  ),
);

export default [loading, login];
