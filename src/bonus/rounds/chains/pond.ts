/** Where the lily pads lie: rows of five, four and five. Upright the pond is turned, so neighbours stay neighbours. */
const rows = [5, 4, 5];
export const pads = rows.flatMap((count, row) =>
  Array.from({ length: count }, (_, i) => ({ along: i - (count - 1) / 2, across: row - 1 })),
);
export const neighbours = pads.map((pad) =>
  [...pads.keys()].filter((other) => {
    const [along, across] = [Math.abs(pads[other]!.along - pad.along), Math.abs(pads[other]!.across - pad.across)];
    return (across === 0 && along === 1) || (across === 1 && along === 0.5);
  }),
);
