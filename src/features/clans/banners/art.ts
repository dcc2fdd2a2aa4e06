import { noto } from '../../../../assets/draw/noto.ts';
import { box } from '../../../../assets/draw/shapes.ts';
import { at, each, lin, path } from '../../../../assets/draw/svg.ts';
import { art, drawing } from '../../../../assets/package.ts';

const [width, height] = [410, 62];

/** Pennants on a string, in the clans' colours. */
const bunting = () => {
  const colours = ['#ffbe1c', '#ff3a58', '#4cd08c', '#ffffff', '#b878ff'];
  const pennants = each(11, (i) => {
    const x = 4 + i * 37;
    const y = 10 + 8 * Math.sin((i / 10) * Math.PI);
    return path(`M${x} ${y}h32l-16 36z`, { fill: colours[i % colours.length]!, stroke: '#102a6a', 'stroke-width': 2.5 });
  });
  return (
    path(box(0, 0, width, height), { fill: lin(['#2a86e8', '#163a94']) }) +
    path('M0 8Q205 30 410 8', { fill: 'none', stroke: '#fff', 'stroke-width': 3 }) +
    pennants
  );
};

const party = () =>
  path(box(0, 0, width, height), { fill: lin(['#ff7ab8', '#8a2cc8']) }) +
  // Beside the words, which stand in the middle.
  each(16, (i) =>
    path(box((i % 2 ? 64 : 288) + ((i * 23) % 55), 4 + ((i * 19) % 50), 7, 7, 2), {
      fill: ['#ffe46a', '#7af0d0', '#ffffff'][i % 3]!,
      opacity: 0.85,
    }),
  ) +
  at(4, 3, 0.22, noto('birthday-cake')) +
  at(350, 3, 0.22, noto('party-popper'));

export default [
  art('Clans/Banners', {
    pictures: { bunting: drawing(width, height, bunting, { over: 0 }), party: drawing(width, height, party, { over: 0 }) },
  }),
  // Each kind of banner asks by one of these for what operators deliver for it.
  ...['birthday', 'image', 'challenge', 'tournament'].map((kind) => art(`clan_lobby_${kind}_banner`, {})),
];
