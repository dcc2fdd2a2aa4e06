/** Under this name the server keeps what the boss guards: the most that one player can win. */
export const prizePoolKey = 'GLIM_BOSS_PRIZE_POOL';
