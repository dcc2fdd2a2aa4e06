/** The numbers that scene files hold for things with names. They are places in these lists, so add only at their ends. */

/** What receives the picture of a node, in a `textureOutput` record. */
export const outputTypes = [
  'TEXTURE_RENDERER_OUTPUT',
  'MASK_MODEL_OUTPUT',
  'BLUR_OUTPUT',
  'GLOW_OUTPUT',
  'MESH_OUTPUT',
  'SKINNED_MESH_OUTPUT',
  'LIGHT_MAP_OUTPUT',
  'QUAD_MESH_OUTPUT',
  'MULTI_MASK_MODEL_OUTPUT',
] as const;
export type OutputType = (typeof outputTypes)[number];

export const interpolations = [
  'INTERPOLATION_LINEAR',
  'INTERPOLATION_CUBIC_BEZIER',
  'INTERPOLATION_CUBIC_BEZIER_WITH_LINEAR_TIME',
] as const;

/** Of an eased sequence. The first parameter weighs a curve of the families; `bezier` has its two points as parameters. */
export const timeFunctions = [
  'linear',
  ...(['quadratic', 'cubic', 'quartic', 'quintic'] as const).flatMap((family) =>
    (['in', 'out', 'inOut', 'outIn'] as const).map((form) => ({ family, form })),
  ),
  'bezier',
] as const;

/** A rule waits for an event that code sends, whose name is its first parameter, or for the signal of a node. */
export const [EVENT_RULE, SIGNAL_RULE] = [1, 2];
export const comparers = ['equal', 'notEqual', 'less', 'lessOrEqual', 'greater', 'greaterOrEqual'] as const;

/** As the source of a transition: whichever sibling of its target is active, or none. */
export const ANY_STATE = -1;

/** The method that enters a state of a node. Unlike all others, it lasts until that state's animation has played. */
export const ENTER_STATE = 'EnterState';
/** The method that plays a sound. Its name comes first. */
export const PLAY_SOUND = 'PlaySound';
