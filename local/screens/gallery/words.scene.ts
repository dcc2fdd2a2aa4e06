import { column, container, full, list, row, scene, text, video } from '../../../src/engine/scenes/source.ts';
import { captionButton } from '../../../src/framework/look/buttons.ts';
import { card, page } from './card.ts';

const styles = ['title', 'title-blue', 'shout', 'amount', 'number', 'tile', 'label', 'button', 'button-gold', 'caption', 'body', 'small'];
const scripts = [
  'Zażółć gęślą jaźń · Größe · À bientôt',
  'Привет, мир! · Καλημέρα',
  'مرحبا بالعالم 5,000 coins',
  'שלום עולם · Tel Aviv 2026',
  'こんにちは世界 · 안녕하세요',
  'สวัสดีชาวโลก · नमस्ते दुनिया',
];
const story =
  'You won <color=#ffd040>5,000<color=> <picture=ui/coin> and a chest. Long sentences are broken at the edge of their box, and become smaller when there is still no room.';

export default page(
  'Words',
  card(
    'STYLES',
    list(
      'styles',
      { gap: 10 },
      styles.map((style) => text(`${style} 1,234`, style, { size: ['100%', 'own'] })),
    ),
  ),
  card(
    'SCRIPTS',
    column(
      { size: full },
      scripts.map((words) => text(words, 'body', { size: ['100%', '16%'] })),
    ),
  ),
  card(
    'SIZES',
    column(
      { id: 'sizes', gap: 4, fit: 1 },
      [16, 19, 23, 28, 34, 42, 50].map((size) => text(`Crisp at ${size} units`, 'label', { fontSize: size })),
    ),
  ),
  card(
    'COUNTERS',
    row(
      { id: 'counters', size: full, columns: 10, gap: 0 },
      Array.from({ length: 30 }, () => text('0', 'amount', { size: ['100%', 22], margin: [6, 0, 6, 0], fontSize: 20 })),
    ),
  ),
  card(
    'LINES, COLOURS, PICTURES',
    text(story, 'body', { size: ['100%', '50%'], at: 'top', align: 'left', wrap: true }),
    text(story, 'body', { size: ['60%', '40%'], at: 'bottom right', align: 'right', wrap: true }),
  ),
  card(
    'SOUNDS AND A VIDEO',
    list('sounds', { size: ['58%', '100%'], at: 'left', gap: 6 }),
    video('', { id: 'video', size: [110, 110], at: 'right', loop: true, playing: true }),
  ),
);

export const soundButton = scene(
  'Gallery/sceneSoundButton.object',
  container({ size: ['100%', 56] }, captionButton('btn', '', { textId: 'caption', colour: 'blue', size: ['100%', 52], fontSize: 20 })),
);
