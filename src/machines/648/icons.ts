/** What a card brings: a free spin, and as the sun also a wild that stays. Secret ones land with their back up. */
const states = {
  14: 'FREE_SPIN_ORDINARY',
  15: 'FREE_SPIN_STICKY_WILD',
  17: 'SECRET_FREE_SPINS_ORDINARY',
  18: 'SECRET_FREE_SPINS_STICKY_WILD',
} as const;
type ScatterState = (typeof states)[keyof typeof states] | 'NONE';

export const scatterStateOf = (icon: number): ScatterState => (states as Record<number, ScatterState>)[icon] ?? 'NONE';

export const [wild, moon, stuckWild, cardBack] = [0, 14, 32, 13];
export const cards = Object.keys(states).map(Number);
export const suns: readonly number[] = [15, 18];
/** Icons above this one are secrets: the reels never show them by themselves, and their wins wait. */
export const lastOpenIcon = 16;
