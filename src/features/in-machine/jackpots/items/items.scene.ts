import { container, full, holder, looks, on, repeat, scene, sprite, text, to, visible } from '../../../../engine/scenes/source.ts';
import { glint, halo } from '../../../../framework/look/parts.ts';

const kinds = ['ring', 'chalice', 'crown'];
const longest = 5;
const size = 36;

/** A dent in the cushion, until something lies in it. */
const place = (kind: string, i: number) =>
  container(
    {
      id: `place${i}`,
      size: [size, size],
      states: {
        free: visible('lying', false),
        taken: on('lying', to({ visible: true }), to({ scale: [1.6, 1] }, 300, 'spring')),
      },
    },
    sprite('JackpotItems/dent', { size: full }),
    sprite(`JackpotItems/${kind}`, { id: 'lying', size: full, hidden: true }),
  );

const shelf = (kind: string) =>
  container(
    {
      id: 'shelf',
      size: [188, 78],
      upright: { size: [180, 37] },
      states: { idle: to({ scale: 1 }), won: repeat(4, to({ scale: 1.14 }, 140), to({ scale: 1 }, 180)) },
    },
    holder(
      'places',
      { at: 'bottom', y: -8, flow: 'right', size: ['own', size], upright: { at: 'right', y: -4, scale: 0.55 } },
      Array.from({ length: longest }, (_, i) => place(kind, i)),
    ),
    text('', 'number', {
      id: 'amountTxt',
      at: 'top',
      y: -3,
      size: [184, 36],
      fontSize: 37,
      upright: { at: 'left', y: -4, size: [78, 27] },
    }),
    sprite('JackpotItems/board', { at: 'bottom', size: [188, 9], upright: { size: [180, 7] } }),
  );

export default [
  scene(
    'JackpotItems/sceneCabinet.object',
    container(
      { size: [222, 316], narrow: { scale: 0.83 }, upright: { size: [206, 146] } },
      sprite('JackpotItems/cabinet', { size: full }),
      holder('shelves', { flow: 'down', gap: 2, at: 'bottom', y: -16, size: ['own', 'own'], upright: { y: -6, gap: 0 } }),
    ),
  ),
  ...kinds.map((kind) => scene(`JackpotItems/sceneShelf_${kind}.object`, shelf(kind))),
  scene(
    'JackpotItems/sceneItem.object',
    container(
      { id: 'item', size: [96, 96], state: 'lies', states: { lies: to({ scale: 1 }), flies: to({ angle: [0, 360] }, 700) } },
      halo(190, '#ffe25a'),
      looks({ id: 'itemKind' }, Object.fromEntries(kinds.map((kind) => [kind, sprite(`JackpotItems/${kind}`, { size: full })]))),
      glint(60),
    ),
  ),
];
