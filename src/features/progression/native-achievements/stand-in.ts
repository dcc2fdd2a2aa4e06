import { operators } from '../../../stand-in/operators.ts';

const achievements = [
  ...[10, 50, 100].map((from) => ({ id: `level_${from}`, counts: 'level', from })),
  ...[1_000_000, 100_000_000].map((from) => ({ id: `win_${from}`, counts: 'win', from })),
];

operators({ settings: { NATIVE_ACHIEVEMENTS: { achievements } } });
