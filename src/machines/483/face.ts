import { halo } from '../../../assets/draw/light.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { type Piece, solid } from '../../../assets/draw/solid.ts';
import type { Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';

type Tones = readonly [string, string, string];
const fur: Tones = ['#ffffff', '#dce8f8', '#8c9cc0'];
/** Each jackpot has paws with pads of its colour. */
const pads: Readonly<Record<string, { readonly tones: Tones; readonly glow: string }>> = {
  mini: { tones: ['#a8f090', '#38b048', '#0c5c2c'], glow: '#7aff8a' },
  minor: { tones: ['#a0d8ff', '#2c84e8', '#103c90'], glow: '#7ac8ff' },
  major: { tones: ['#e8b0ff', '#a040e0', '#501090'], glow: '#d08aff' },
  grand: { tones: ['#ffb0a0', '#f03c38', '#8c0c28'], glow: '#ff8a6a' },
};

const toes = [
  [46, 106],
  [98, 62],
  [158, 62],
  [210, 106],
] as const;
const furry = (d: string): Piece => ({ d, c: fur, round: true, soft: 8 });

const paw =
  ({ tones, glow }: (typeof pads)[string]) =>
  (): Svg => {
    const pad = (d: string): Piece => ({ d, c: tones, round: true, seam: 5 });
    return (
      halo(128, 132, 128, glow, 0.9) +
      solid([
        ...toes.map(([x, y]) => furry(oval(x, y, 36, 42))),
        furry(oval(128, 166, 88, 74)),
        ...toes.map(([x, y]) => pad(oval(x, y - 2, 18, 23))),
        pad(oval(128, 174, 52, 42)),
      ])
    );
  };

export default [
  {
    machine: 483,
    name: 'Big White Paws',
    level: 41,
    scenery: 'ice',
    light: 'rose sunset',
    frame: 'stone',
    symbols: ['polar-bear', 'seal', 'fish', 'own:igloo', 'own:snowflake'],
    tune: { beatsAMinute: 92, root: 60, scale: 'lydian', lead: 'bell', beat: 'soft', seed: 483 },
    moreSymbols: Object.fromEntries(Object.entries(pads).map(([tier, look]) => [`paw-${tier}`, paw(look)])),
  },
] satisfies Face[];
