import { symbols } from '../../../assets/draw/symbols.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';

export default [
  {
    machine: 13522,
    name: 'Curious Mixtures',
    level: 12,
    scenery: 'workshop',
    light: 'green flask glow',
    frame: 'brass',
    symbols: ['alembic', 'test-tube', 'microscope', 'balance-scale', 'own:potion'],
    tune: { beatsAMinute: 98, root: 57, scale: 'dorian', lead: 'pluck', beat: 'soft', seed: 13522 },
    pictures: { flask: symbolDrawing(128, symbols.potion) },
  },
] satisfies Face[];
