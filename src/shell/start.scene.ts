import { column, container, forever, full, holder, row, scene, sprite, text, to } from '../engine/scenes/source.ts';
import { captionButton } from '../framework/look/buttons.ts';
import { loginButtons } from '../framework/look/logins.ts';
import { floating, glint, halo, progressBar, rays } from '../framework/look/parts.ts';

const logo = container(
  { at: 'top', y: 22, size: [860, 322], safe: true, narrow: { scale: 0.94 }, upright: { y: 170, scale: 0.78 } },
  rays(1300, '#ffd0f4', { alpha: 0.25, turnMs: 60_000 }),
  halo(1100, '#ff7ad9', { alpha: 0.35 }),
  sprite('Start/logo', {
    size: full,
    states: { breathe: forever(to({ scale: 1.015 }, 2400, 'linear'), to({ scale: 1 }, 2400, 'linear')) },
    state: 'breathe',
  }),
  glint(90, { at: 'top', x: 360, y: 20 }, 3400),
  glint(64, { at: 'left', x: 26 }, 4300),
);

const treasures = row(
  { at: 'bottom', y: -148, gap: 22, size: ['own', 170], narrow: { scale: 0.9 }, upright: { y: -300, scale: 0.8 } },
  (
    [
      ['Start/bell', -10],
      ['Start/seven', -6],
      ['ui/coins-5', 0],
      ['Start/cherry', 6],
      ['Start/diamond', 10],
    ] as const
  ).map(([picture, angle], i) =>
    container(
      { size: angle ? [124, 130] : [220, 172], at: 'bottom' },
      halo(200, '#ffd0f4', { alpha: 0.5 }),
      sprite(picture, { size: full, angle, ...floating(7, 2600 + i * 220) }),
    ),
  ),
);

/** The harbour at night, with the game's name in the light. */
const harbour = [
  sprite('ui/harbour', { fit: 'cover', upright: { gone: true } }),
  sprite('ui/harbour-upright', { fit: 'cover', gone: true, upright: { gone: false } }),
  logo,
];

const login = scene(
  'Start/sceneLogin@.object',
  container(
    {},
    harbour,
    sprite('Start/quay', { at: 'bottom', size: ['100%', 110] }),
    sprite('ui/coins-3', { at: 'bottom left', x: 60, y: -40, size: [300, 235], narrow: { x: 10, scale: 0.8 }, upright: { x: 24 } }),
    sprite('ui/coins-5', { at: 'bottom right', x: -60, y: -40, size: [300, 235], narrow: { x: -20, scale: 0.8 }, upright: { x: -24 } }),
    // However many ways in there are, they stay below the name.
    container(
      { at: 'bottom', y: -16, size: [420, 334], upright: { at: 'middle', y: 60, size: [420, 560], scale: 1.25 } },
      column(
        { gap: 16, fit: 1, size: ['own', 'own'], upright: { gap: 20 } },
        loginButtons(420),
        captionButton('retryBtn', 'login_retry', { icon: 'repeat', colour: 'blue', size: [420, 76], fontSize: 27 }),
      ),
    ),
  ),
);

const loading = scene(
  'Start/sceneLoading.object',
  container(
    {},
    container({ id: 'harbour' }, harbour),
    // Darkens the water behind the words.
    sprite('fx/halo', { at: 'bottom', y: 90, size: [1500, 300], tint: '#12062e', upright: { y: 20 } }),
    treasures,
    captionButton('cancelBtn', 'loading_cancel', { colour: 'blue', at: 'top right', safe: true, size: [200, 56], hidden: true }),
    column(
      { at: 'bottom', y: -18, gap: 8, size: ['own', 'own'], upright: { y: -80 } },
      progressBar('progress', { size: [600, 40], colour: 'gold', caption: text('0%', 'label-small', { id: 'percentTxt', fontSize: 24 }) }),
      text('', 'body', { id: 'statusTxt', size: [660, 28] }),
      text('', 'small', { id: 'tipTxt', size: [660, 24] }),
    ),
  ),
);

const splash = scene('Login/DynamicSplash/sceneLoading@.object', container({ id: 'splash' }, holder('background')));

export default [loading, login, splash];
