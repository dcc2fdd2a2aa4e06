/** Where the cards of a pack come to lie. */

/** Places along a line, from its middle alternately to the left and right. `start` is the outermost one, but none stand further apart than 400. */
export function getTargetPositions(count: number, start: number, centre: number): number[] {
  const step = Math.trunc((centre - start) / ((count - 1) / 2));
  const spacing = Math.min(count === 1 ? 0 : step, 400);
  const half = Math.trunc(spacing / 2);
  const isEven = count % 2 === 0;
  const beside = (i: number) => {
    const away = (Math.trunc(i / 2) + 1) * spacing - (isEven ? half : 0);
    return i % 2 === 0 ? centre - away : centre + away;
  };
  return isEven ? Array.from({ length: count }, (_, i) => beside(i)) : [centre, ...Array.from({ length: count - 1 }, (_, i) => beside(i))];
}

const [cardWidth, cardHeight] = [200, 244];
const apart = 1.12;
const largest = 2.3;

/** In as many rows as let them be largest. Seen from the middle. */
export function placesFor(count: number, width: number, height: number): { x: number; y: number; scale: number }[] {
  const ways = Array.from({ length: count }, (_, i) => inRows(count, i + 1, width, height));
  const { lengths, scale } = ways.reduce((best, way) => (way.scale > best.scale ? way : best), ways[0] ?? { lengths: [], scale: 1 });
  const [across, down] = [cardWidth * apart * scale, cardHeight * apart * scale];
  return lengths.flatMap((length, row) =>
    getTargetPositions(length, (-across * (length - 1)) / 2, 0).map((x) => ({ x, y: (row - (lengths.length - 1) / 2) * down, scale })),
  );
}

function inRows(count: number, rowCount: number, width: number, height: number): { lengths: number[]; scale: number } {
  const lengths = Array.from({ length: rowCount }, (_, row) => Math.ceil((count - row) / rowCount));
  const scale = Math.min(
    largest,
    (0.62 * height) / (rowCount * cardHeight * apart),
    (0.94 * width) / (Math.max(...lengths) * cardWidth * apart),
  );
  return { lengths, scale };
}
