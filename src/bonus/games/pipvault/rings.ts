/** How the eight faces lie on the die: four round its upper corner, and below each of them one of the lower four. */

interface Face {
  /** From 1. */
  readonly id: number;
  readonly multiplier: number;
}

const TOP_RING_FACE_IDS = [0, 1, 2, 3];
const BOTTOM_RING_FACE_IDS = [4, 5, 6, 7];
const MAX_TOP_RING_FACE_ID = Math.max(...TOP_RING_FACE_IDS);

/** The faces that the player sees at once, by their places in the list that `buildRingMultipliers` gives. */
export const shownFaces = { main: 0, right: 1, left: 3, central: 4 } as const;

const startingAt = (ring: readonly number[], position: number) => [...ring.slice(position), ...ring.slice(0, position)];

/** The multipliers of both rings, that of the rolled face first. A face of the lower ring lies on top when the die stands on its head. */
export function buildRingMultipliers(faces: readonly Face[], rolledFaceId: number): number[] {
  const rolled = rolledFaceId - 1;
  const multiplierOf = (face: number) => faces.find(({ id }) => id === face + 1)?.multiplier ?? 0;
  const isUpright = rolled <= MAX_TOP_RING_FACE_ID;
  const rings = isUpright ? [TOP_RING_FACE_IDS, BOTTOM_RING_FACE_IDS] : [BOTTOM_RING_FACE_IDS, TOP_RING_FACE_IDS];
  const position = rings[0]!.indexOf(rolled);
  return rings.flatMap((ring) => {
    const [first, ...rest] = startingAt(ring, position);
    return [first!, ...(isUpright ? rest : rest.reverse())].map(multiplierOf);
  });
}
