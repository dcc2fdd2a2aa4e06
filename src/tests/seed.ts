/** Of everything that happens by chance in a test; `SEED=7` tries another one. */
export const seed = Number(process.env['SEED'] ?? 1);

let state = seed;
Math.random = () => (state = (state * 48_271 + 11) % 2_147_483_647) / 2_147_483_647;
