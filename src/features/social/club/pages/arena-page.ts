export const arenaPages = ['BENEFITS', 'LEARN_HOW', 'RULES'] as const;
export type GlimClubArenaPage = (typeof arenaPages)[number] | 'UNKNOWN';
