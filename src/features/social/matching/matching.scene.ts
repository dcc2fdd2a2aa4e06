import { column, container, field, full, type Look, row, scene, sprite, text } from '../../../engine/scenes/source.ts';
import { arena } from '../../../framework/look/arena.ts';
import { captionButton, mark, roundButton } from '../../../framework/look/buttons.ts';
import { showingOnly } from '../../../framework/look/controls.ts';
import { asTyped, fadingList, sideBar } from '../../../framework/look/parts.ts';
import { card, type Theme, well } from '../../../framework/look/theme.ts';
import { portrait } from '../../../framework/look/tiles.ts';

const theme: Theme = { light: '#ff7a5a', dark: '#6a1248', accent: '#12a0a8', glow: '#ffe9b0', arena: 'window' };
const cellSize = { size: ['100%', 110], narrow: { size: ['100%', 132] }, upright: { size: ['100%', 132] } } as const;

const screen = scene(
  'MatchingSystem/Screen/scene@.object',
  container(
    { id: 'matchingPopup' },
    arena(
      {
        theme,
        title: 'matching_title',
        hero: 'MatchingSystem/cheers',
        timer: false,
        info: false,
        side: [
          text('', 'body', { id: 'statusTxt', at: 'top', size: ['100%', 112], wrap: true, fontSize: 25, ...asTyped }),
          captionButton('matchAllBtn', 'matching_all', { at: 'bottom', size: ['96%', 82], fontSize: 30 }),
        ],
      },
      container(
        { at: 'top', size: ['100%', 56] },
        sprite('ui/field', { size: full }),
        mark('person', 30, { at: 'left', x: 18, alpha: 0.7 }),
        field('searchTxt', 'body', { size: full, margin: [60, 6, 20, 8], maxLength: 40, hintColor: '#f0c0d8' }),
      ),
      well(
        {
          margin: [0, 66, 0, 0],
          id: 'peopleContent',
          states: showingOnly({ somebody: ['people'], nobody: ['nobody'] }),
          state: 'somebody',
        },
        fadingList('people', { size: full, margin: [10, 6, 20, 6], columns: 2, gap: 8, padding: 4 }),
        sideBar('people', { x: -6 }),
        text('matching_nobody', 'body', { id: 'nobody', size: ['80%', 80], wrap: true, hidden: true }),
      ),
    ),
  ),
);

/** Beside the name, or below it where the columns are narrow. */
const deeds: Look = { at: 'right', x: -12, narrow: { at: 'bottom right', y: -6 }, upright: { at: 'bottom right', y: -6 } };
const friend = scene(
  'MatchingSystem/Screen/sceneFriendCard.object',
  card(
    theme,
    {
      ...cellSize,
      id: 'friendCard',
      state: 'CANDIDATE',
      states: showingOnly({ RECEIVED: ['answers'], SENT: ['cancelBtn'], CANDIDATE: ['inviteBtn'], busy: [] }),
    },
    portrait('avatar', 66, { at: 'left', x: 10 }),
    column(
      { size: full, margin: [84, 8, 140, 10], gap: 2, narrow: { margin: [90, 2, 10, 66] }, upright: { margin: [90, 2, 10, 66] } },
      text('', 'label', { id: 'nameTxt', size: ['100%', 36], align: 'left', fontSize: 25, ...asTyped }),
      text('', 'body', { id: 'lineTxt', size: ['100%', 28], align: 'left' }),
    ),
    row(
      { id: 'answers', ...deeds, gap: 6, hidden: true },
      roundButton('rejectBtn', 'close', { colour: 'red', size: 52 }),
      roundButton('acceptBtn', 'check', { colour: 'green', size: 56 }),
    ),
    roundButton('cancelBtn', 'close', { ...deeds, colour: 'purple', size: 52, hidden: true }),
    captionButton('inviteBtn', 'matching_invite', { ...deeds, size: [112, 56], colour: 'green', fontSize: 22 }),
  ),
);

export default [
  screen,
  friend,
  scene(
    'MatchingSystem/Screen/sceneTitleFriendCard.object',
    container(
      { size: ['100%', 34] },
      text('', 'label', { id: 'titleFriendTxt', size: full, margin: [8, 0, 0, 0], align: 'left', fontSize: 23 }),
    ),
  ),
  scene(
    'MatchingSystem/Screen/sceneEmptyCard.object',
    container(cellSize, well({ alpha: 0.7 }), text('matching_empty', 'body', { id: 'emptyTxt', size: ['80%', 40], alpha: 0.8 })),
  ),
  scene(
    'MatchingSystem/Screen/sceneLoadMore.object',
    container(cellSize, captionButton('loadMoreBtn', 'matching_more', { colour: 'blue', size: [230, 62], fontSize: 25 })),
  ),
  scene(
    'MatchingSystem/Screen/sceneLoadMoreLimit.object',
    container(cellSize, text('matching_limit', 'body', { id: 'loadMoreLimitTxt', size: ['90%', 70], wrap: true })),
  ),
];
