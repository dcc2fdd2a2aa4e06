import { particleSections } from '../particles/records.ts';
import { colorF, f32, flag, i32, list, listOrNone, record, section, size, text, tuple, u16, u32, u8, vector } from './fields.ts';
import { physicsSections } from './physics.ts';

const pixels = record({ x: i32, y: i32 });
const rectangle = record({ x: i32, y: i32, width: u32, height: u32 });
const length = record({ share: f32, units: f32 });
const skeletonAnimation = record({ name: text, duration: u32, track: u32, mixDuration: u32, delay: u32, loop: flag(u32) });
const stateAction = record({ state: i32, action: i32 });

/** Where a text or list lies among the others. */
export const stretch = record({ length: i32, start: i32 });

/**
 * Every section of a scene file: the number that marks it, and its records. Up to 99 the numbers are those that all
 * tools of the format share, from 100 on they are ours. What refers to a node, state, rule or action holds its place in
 * their list; what refers to a value holds its type and its place in the list of that type.
 */
export const sections = {
  blend: section(
    4,
    record({
      enable: flag(u8),
      blendFunction: u8,
      blendAlphaFunction: u8,
      sourceBlendFactor: u8,
      sourceAlphaBlendFactor: u8,
      destinationBlendFactor: u8,
      destinationAlphaBlendFactor: u8,
      colorWriteMask: u8,
    }),
  ),
  sampler: section(5, record({ minFilter: u8, magFilter: u8, addressModeU: u8, addressModeV: u8 })),
  /** The rectangles are places in the list `rectangle`. */
  rasterizer: section(6, record({ scissor: u32, viewPort: u32, scissorTestEnable: flag(u16), viewPortEnable: flag(u16) })),
  depthStencil: section(
    7,
    record({
      depthEnable: flag(u8),
      depthWriteEnable: flag(u8),
      depthFunction: u8,
      stencilEnable: flag(u8),
      referenceValue: i32,
      stencilMask: i32,
      stencilWriteMask: i32,
      fail: u8,
      zFail: u8,
      zPass: u8,
      stencilFunction: u8,
    }),
  ),
  renderPass: section(21, record({ node: i32, materials: list, effect: list })),
  textureOutput: section(22, record({ targetRenderer: i32, outputTypes: list, outputNodes: list })),

  // Actions. Wherever one is named, it is by its place among the actions of all sections, in the order of the file.
  repeat: section(8, record({ iterations: u32, child: u32 })),
  timed: section(9, record({ duration: u32, child: u32 })),
  timedRepeat: section(10, record({ duration: u32, iterations: u32, child: u32 })),
  empty: section(11, record({ duration: u32 })),
  hitTester: section(12, record({ duration: u32, active: flag(u32), edge: u32 })),
  addSkeletonAnimation: section(13, skeletonAnimation),
  setSkeletonAnimation: section(14, skeletonAnimation),
  method: section(15, record({ doOnInterrupt: flag(u32), parameterTypes: list, parameters: list })),
  parallel: section(16, record({ children: list })),
  sequence: section(17, record({ children: list })),
  easedSequence: section(18, record({ children: list, timeFunction: u32, parameters: list })),
  discrete: section(19, record({ valueType: u32, value: u32, duration: u32 })),
  linear: section(20, record({ valueType: u32, start: u32, end: u32, duration: u32 })),
  /** From where the property stands, or from `start` where that isn't -1. */
  interpolate: section(
    100,
    record({ valueType: u32, start: i32, end: u32, duration: u32, interpolation: u32, controlPoints: tuple(f32, f32, f32, f32) }),
  ),
  /** The node, and its property or method, that an action acts on. */
  target: section(101, record({ action: i32, node: i32, name: text })),

  // States. A parent stands before its children; -1 is the node itself. The `first` child is entered with its parent.
  state: section(102, record({ id: text, node: i32, parent: i32, isParallel: flag(u16), first: flag(u16) })),
  rule: section(25, record({ ruleType: i32, parameterTypes: list, parameters: list, comparers: list })),
  transition: section(43, record({ source: i32, target: i32, rule: i32 })),
  signal: section(24, record({ source: i32, name: text, parameterTypes: list, targetStates: list, targetRules: list })),
  onEnter: section(41, stateAction),
  onEntering: section(42, stateAction),
  onTransition: section(44, record({ transition: i32, action: i32 })),
  namedAction: section(45, record({ node: i32, name: text, action: i32 })),

  // Pictures and shapes
  spriteFrame: section(26, record({ offset: pixels, sourceRectangle: rectangle, dimension: size, ninePatch: rectangle })),
  sprite: section(27, record({ name: text, textureName: text, frames: list })),
  glyphFrame: section(
    28,
    record({
      sourceX: i32,
      sourceY: i32,
      sourceWidth: i32,
      sourceHeight: i32,
      offsetX: i32,
      offsetY: i32,
      id: i32,
      xAdvance: i32,
    }),
  ),
  textureSheet: section(29, record({ name: text, textures: list })),
  meshVertex: section(30, record({ position: vector, textureCoordinates: vector })),
  boneVertex: section(31, record({ position: vector, boneIndex: i32, weight: f32 })),
  skinnedVertex: section(32, record({ boneVertexCount: i32, uv: vector })),
  polyline: section(33, record({ name: text, lines: list })),
  /** One for each sprite frame, or none at all: its lengths in design units, which are no whole pixels in most texture sets. */
  frameUnits: section(116, record({ scale: f32, size: tuple(f32, f32), offset: tuple(f32, f32), slice: tuple(f32, f32, f32, f32) })),
  /** Each of the `forms` is a list of mesh vertices; the rest is as in `Mesh`. */
  mesh: section(117, record({ name: text, textureName: text, forms: list, indices: list, corners: i32, size })),
  skinnedMesh: section(118, record({ name: text, textureName: text, vertices: list, boneVertices: list, indices: list })),
  glyphMap: section(119, record({ name: text, textureName: text, lineHeight: i32, frames: list })),

  // Nodes that belong together
  parentModel: section(34, record({ parent: i32, node: i32 })),
  lightMap: section(35, record({ lightTransform: i32, lightMapRenderTransform: i32, lightMap: i32 })),
  layoutElement: section(36, record({ group: i32, element: i32 })),
  layoutContent: section(37, record({ element: i32, content: i32 })),
  textEditor: section(38, record({ cursorType: i32, cursorView: i32, textViewType: i32, textView: i32, textEditor: i32 })),
  imageHitTester: section(39, record({ image: text, transform: i32, filter: i32, edge: i32 })),
  imageHitTesterAction: section(40, record({ filter: i32, action: i32 })),
  /** -1 for a bar that isn't there. */
  scrollBars: section(120, record({ scrollArea: i32, hScrollBar: i32, vScrollBar: i32 })),
  scrollContent: section(121, record({ scrollArea: i32, content: i32 })),
  /** The descriptions with which a node and all in it are drawn; -1 for that of its parent. */
  renderState: section(122, record({ node: i32, blend: i32, sampler: i32, rasterizer: i32, depthStencil: i32 })),
  particleBlendPosition: section(66, record({ blendPositionModel: i32, particleNode: i32 })),
  particleMagneticPoint: section(70, record({ magneticPointModel: i32, particleNode: i32 })),
  blendNode: section(67, record({ blendNode: i32, target: i32 })),
  twoBoneIk: section(68, record({ ikNode: i32, target: i32, bone2: i32 })),
  threeBoneIk: section(69, record({ ikNode: i32, target: i32, bone2: i32, bone3: i32 })),
  /** A camera or light, and the node at which it points. */
  aim: section(133, record({ node: i32, target: i32 })),

  ...physicsSections,
  ...particleSections,
  /** Another file that the scene carries, four bytes in each number. */
  file: section(134, record({ name: text, length: u32, words: list })),

  // Nodes. Children stand before their parent, so the root is the last one.
  nodeType: section(23, record({ type: i32, properties: listOrNone, methods: listOrNone })),
  property: section(103, record({ name: text, type: i32 })),
  methodType: section(104, record({ name: text, parameterTypes: list })),
  node: section(105, record({ type: i32, properties: list, values: list, children: list })),
  /** A place for each shape of screen. Nodes without this record stand where their properties say. */
  placement: section(114, record({ node: i32, wide: i32, narrow: i32, upright: i32 })),
  place: section(
    113,
    record({
      at: tuple(f32, f32),
      offset: tuple(f32, f32),
      size: tuple(length, length),
      margin: tuple(f32, f32, f32, f32),
      fit: f32,
      scale: f32,
      flow: i32,
      columns: i32,
      gap: f32,
      minSize: tuple(f32, f32),
      safe: u8,
      cover: flag(u8),
      gone: flag(u16),
      minimumFromPref: flag(u16),
      collapseEmptyText: flag(u16),
    }),
  ),

  // Values
  int: section(106, i32),
  float: section(107, f32),
  vector: section(108, vector),
  vector3: section(109, record({ x: f32, y: f32, z: f32 })),
  size: section(110, size),
  rectangle: section(111, rectangle),
  colorF: section(112, colorF),
};
