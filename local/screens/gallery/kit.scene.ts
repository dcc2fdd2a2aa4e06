import { column, container, full, list, row, scene, sprite, text } from '../../../src/engine/scenes/source.ts';
import { arena } from '../../../src/framework/look/arena.ts';
import { openingBox } from '../../../src/framework/look/box.ts';
import { captionButton } from '../../../src/framework/look/buttons.ts';
import { priceButton, tabs } from '../../../src/framework/look/controls.ts';
import { themes, well } from '../../../src/framework/look/theme.ts';
import { milestone, missionRow, rankRow, rewardTile, track } from '../../../src/framework/look/tiles.ts';

const { ocean, lava } = themes;

const page = container(
  {},
  sprite('ui/harbour', { size: full, stretch: 'pan' }),
  list('widgets', { at: 'top', size: ['100%', 132], margin: 24, flow: 'right', gap: 12 }),
  list('menu', { size: full, margin: [24, 190, 24, 24], columns: 3, gap: 12 }),
);

const missions = arena(
  {
    theme: ocean,
    title: 'TREASURE DIVE',
    hero: 'Piggy/Arena/large-coins',
    side: well(
      {},
      text('GRAND PRIZE', 'label', { at: 'top', y: 10 }),
      sprite('ui/coins-5', { y: 2, size: [160, 125] }),
      text('25,000,000', 'amount', { at: 'bottom', y: -8, fontSize: 40 }),
    ),
  },
  column({ size: full, gap: 12 }, track(), list('missions', { size: full, gap: 8 })),
);

const ranks = arena(
  {
    theme: lava,
    title: 'DRAGON LEAGUE',
    hero: 'ui/coins-6',
    side: [
      text('Double your points for the rest of the week!', 'body', { at: 'top', size: ['100%', 80], wrap: true, fontSize: 23 }),
      priceButton('buyBtn', { at: 'bottom', y: -10 }),
    ],
  },
  column(
    { size: full, gap: 14 },
    tabs(lava, [
      { id: 'league', caption: 'LEAGUE', icon: 'ui/trophy' },
      { id: 'friends', caption: 'FRIENDS', icon: 'ui/shield' },
      { id: 'prizes', caption: 'PRIZES', icon: 'ui/gift' },
    ]),
    list('ranks', { size: full, gap: 8 }),
    row({ id: 'tiles', size: full, gap: 20, hidden: true }),
  ),
);

const kinds = ['chest', 'silver-chest', 'royal-chest', 'gift', 'blue-gift', 'crate'] as const;
const boxes = container(
  {},
  row(
    { id: 'boxes', columns: 3, flow: 'down', gap: 60, y: 60, fit: 0.96 },
    kinds.map((look) =>
      container({ id: look, size: [240, 250] }, openingBox(look, 210, {}, sprite('ui/coins-4', { size: full, stretch: 'fit' }))),
    ),
  ),
  captionButton('closeBtn', 'CLOSE', { at: 'bottom right', x: -20, y: -20 }),
);

export default Object.entries({
  Boxes: boxes,
  Kit: page,
  Try: captionButton('runBtn', '', { textId: 'nameTxt', size: ['100%', 72], colour: 'blue', fontSize: 22 }),
  Missions: missions,
  Mission: missionRow(ocean),
  Milestone: milestone(ocean),
  Ranks: ranks,
  Rank: rankRow(lava),
  Reward: rewardTile(lava),
}).map(([name, root]) => scene(`Gallery/scene${name}.object`, root));
