/** What an element of a layout group asks for along one axis. */
export interface SegmentInfo {
  readonly minimumSize: number;
  readonly prefferedSize: number;
  /** Its share of what is left over. */
  readonly freeSpacePart: number;
}
/** What it gets. */
export interface Segment {
  readonly position: number;
  readonly size: number;
}
export interface SegmentParameters {
  readonly padding: readonly [before: number, after: number];
  readonly spacing: number;
  readonly size: number;
  /** 0 at the start, 0.5 in the middle, 1 at the end. */
  readonly align: number;
}

/** Shares out one axis of a group. */
export interface SegmentStrategy {
  /** What all elements ask for together, without the padding. */
  overall(infos: readonly SegmentInfo[], spacing: number): SegmentInfo;
  segments(infos: readonly SegmentInfo[], parameters: SegmentParameters): Segment[];
}

const combined = (infos: readonly SegmentInfo[], join: (one: number, other: number) => number, extra = 0): SegmentInfo => {
  const all = (key: keyof SegmentInfo) => infos.reduce((total, info) => join(total, info[key]), 0);
  return { minimumSize: all('minimumSize') + extra, prefferedSize: all('prefferedSize') + extra, freeSpacePart: all('freeSpacePart') };
};

/** It overflows rather than shrink below its minimum, and grows only for those who take free space. */
function whole({ minimumSize, prefferedSize, freeSpacePart }: SegmentInfo, { padding, size, align }: SegmentParameters): Segment {
  const available = size - padding[0] - padding[1];
  const length = available > prefferedSize && freeSpacePart === 0 ? prefferedSize : Math.max(available, minimumSize);
  return { position: padding[0] + align * (available - length), size: length };
}

/** All get the same segment, as long as the most demanding one needs. */
export const overlay: SegmentStrategy = {
  overall: (infos) => combined(infos, Math.max),
  segments: (infos, parameters) => infos.map(() => whole(overlay.overall(infos, 0), parameters)),
};

/** The same from the end: the first element stands last. */
export const reversed = ({ overall, segments }: SegmentStrategy): SegmentStrategy => ({
  overall,
  segments: (infos, parameters) => segments(infos.toReversed(), parameters).toReversed(),
});

/** One after the other. What is left over goes to those with a part in it; what is missing is taken from all, down to their minimum. */
export const linear: SegmentStrategy = {
  overall: (infos, spacing) => combined(infos, (one, other) => one + other, spacing * Math.max(0, infos.length - 1)),
  segments(infos, parameters) {
    const all = linear.overall(infos, parameters.spacing);
    const room = whole(all, parameters);
    const over = room.size - all.prefferedSize;
    let { position } = room;
    return infos.map(({ minimumSize, prefferedSize, freeSpacePart }) => {
      const part = over > 0 ? freeSpacePart / all.freeSpacePart : (prefferedSize - minimumSize) / (all.prefferedSize - all.minimumSize);
      const segment = { position, size: prefferedSize + over * (part || 0) };
      position += segment.size + parameters.spacing;
      return segment;
    });
  },
};
