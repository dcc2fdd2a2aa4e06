/** Light and dark tone of each status. One that the server has invented since gets the default. */
export const rankLooks = {
  DEFAULT: ['#b06cff', '#4a14a0'],
  BRONZE: ['#ffb878', '#94421a'],
  SILVER: ['#ffffff', '#7a7fb8'],
  GOLD: ['#ffe45c', '#e07808'],
  PLATINUM: ['#c8fff4', '#2a94a8'],
  EMERALD: ['#8cf078', '#0a7a3a'],
  RUBY: ['#ff7888', '#a00830'],
  DIAMOND: ['#a0e8ff', '#1458d0'],
} as const;
