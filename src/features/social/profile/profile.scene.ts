/*
 * Lays out the profile editor as two halves, the name and its picture on one and a grid of faces
 * on the other, together with the small scene for one face in that grid. Nodes carry `upright`
 * values that replace their places and sizes when the screen is tall, so both shapes share a
 * single tree. Other code reaches the nodes by id, such as `nameField`, `ruleTxt`, `faceBtn` and
 * `okBtn`, so an id is as binding here as the name of a function.
 */
import { button, container, field, full, holder, list, scene, scrollBar, sprite, text, to } from '../../../engine/scenes/source.ts';
import { captionButton, closeButton } from '../../../framework/look/buttons.ts';
import { showingOnly } from '../../../framework/look/controls.ts';
import { arriving } from '../../../framework/look/popups.ts';
import { tick } from '../../../framework/look/tiles.ts';
import { maxNameLength } from './name.ts';

const pageWords = { tint: '#7a3c10' } as const;

/**
 * The halves fill the root exactly in both shapes. Wide, 20 + 450 + 450 + 20 makes the 940 of
 * `profile`; upright, 20 + 495 + 495 + 20 makes its 1030. A change to one size has to be matched
 * in `choice` and in the root.
 */
const identity = container(
  { id: 'identity', at: 'left', x: 20, size: [450, 550], upright: { at: 'top', x: 0, y: 20, size: [580, 495] } },
  text('profile_edit_title', 'caption-dark', { at: 'top', y: 22, size: [400, 36], fontSize: 27 }),
  container(
    { at: 'top', y: 72, size: [230, 230], angle: -3, upright: { y: 68, size: [212, 212] } },
    sprite('BadgeBook/Profile/postage', { size: full }),
    holder('avatar', { margin: 20 }, sprite('ui/avatar', { size: full })),
  ),
  sprite('BadgeBook/Profile/stamp', { at: 'top right', x: -22, y: 214, size: [120, 120], alpha: 0.85, upright: { x: -80, y: 194 } }),
  text('', 'caption-dark', { id: 'avatarNameTxt', at: 'top', y: 304, size: [300, 32], fontSize: 24, upright: { y: 282 } }),
  text('profile_edit_name', 'caption-dark', { at: 'top', y: 358, size: [380, 28], ...pageWords, upright: { y: 336 } }),
  container(
    { at: 'top', y: 390, size: [390, 74], upright: { y: 370 } },
    sprite('ui/field', { size: full }),
    sprite('BadgeBook/Profile/pencil', { at: 'right', x: -18, size: [42, 42] }),
    field('nameField', 'label', { margin: [28, 8, 66, 10], maxLength: maxNameLength }),
    text('profile_edit_hint', 'caption', { id: 'placeholderTxt', hidden: true }),
  ),
  text('', 'caption-dark', {
    id: 'ruleTxt',
    at: 'top',
    y: 466,
    size: [400, 54],
    wrap: true,
    fontSize: 22,
    tint: '#d02038',
    upright: { y: 444, size: [500, 40] },
  }),
);

/**
 * Four faces of 94, three gaps of 8 and the padding of 4 on both sides make the width of 408.
 * Upright, five faces need 510 of the 512. The scroll bar is bound to the list by the id `faces`.
 */
const choice = container(
  { at: 'right', x: -20, size: [450, 550], upright: { at: 'bottom', x: 0, y: -20, size: [580, 495] } },
  text('profile_edit_faces', 'caption-dark', { at: 'top', y: 22, size: [400, 36], fontSize: 27 }),
  list('faces', {
    at: 'top',
    y: 100,
    size: [408, 304], // three whole rows
    columns: 4,
    gap: 8,
    padding: 4,
    rowLength: 96,
    upright: { y: 72, size: [512, 304], columns: 5 },
  }),
  scrollBar('faces', 'ui/progress-gold', { at: 'top right', x: -8, y: 100, size: [7, 304], upright: { x: -14, y: 74, size: [7, 300] } }),
  captionButton('okBtn', 'profile_edit_save', { at: 'bottom', y: -22, size: [270, 82], upright: { y: -20 } }),
);

/**
 * The edge and the tick show only in the state `mine`; a cell starts as `other`, so nothing looks
 * chosen until somebody sets the state. The margin of 6 leaves 82 of the 94 for the picture and
 * lets the tinted card show as its rim.
 */
const face = button(
  'faceBtn',
  { size: [94, 94] },
  sprite('kit/card', { size: full, tint: '#0c5c6c' }),
  holder('avatar', { margin: 6 }, sprite('ui/avatar', { size: full })),
  container(
    {
      id: 'chosen',
      states: { ...showingOnly({ other: [], mine: ['edge', 'tick'] }), arrives: to({ scale: [0.8, 1] }, 200, 'spring') },
      state: 'other',
    },
    sprite('kit/card-edge', { id: 'edge', size: full }),
    tick(34, { id: 'tick', at: 'bottom right', x: 4, y: 4 }),
  ),
);

/**
 * Exactly one of the two passports is there at a time, because their `gone` values are opposite
 * and both flip when upright. The ids given to `arriving` live inside the two halves and must be
 * renamed together with them.
 */
export default [
  scene(
    'BadgeBook/Profile/sceneBBProfile.object',
    container(
      { id: 'profile', size: [940, 590], fit: 0.94, upright: { size: [620, 1030] }, states: arriving('identity', 'faces', 'okBtn') },
      sprite('BadgeBook/Profile/passport', { size: full, upright: { gone: true } }),
      sprite('BadgeBook/Profile/passport-tall', { size: full, gone: true, upright: { gone: false } }),
      identity,
      choice,
      closeButton(),
    ),
  ),
  scene('BadgeBook/Profile/sceneFace.object', face),
];
