/*
 * Maps the name of each kind of node to the class that makes it. Kinds of the skeleton and 3D
 * add-ons start with placeholder classes that carry the add-on's name in a static field, which
 * `lackingFor` reads. `registerKinds` writes the loaded classes into the same table, so that field
 * goes away with the placeholder it replaces. A class must therefore be looked up after its add-on
 * has registered, since a reference taken earlier still points to the placeholder.
 */
import { AlignmentNode } from '../constraints/alignment.ts';
import { BlendTransformNode } from '../constraints/blend-transform.ts';
import { ThreeBoneIkNode, TwoBoneIkNode } from '../constraints/inverse-kinematics.ts';
import { BatchFlushNode } from '../filters/batch-flush.ts';
import { BlurFilterNode, GlowFilterNode } from '../filters/blur.ts';
import { ColorCorrectionNode } from '../filters/color-correction.ts';
import { DisplacementFilterNode, EdgeMaskFilterNode, SheetDisplacementFilterNode, TexturedEdgeMaskFilterNode } from '../filters/maps.ts';
import type { Game } from '../game/game.ts';
import { AreaNode } from '../input/area.ts';
import { ButtonNode } from '../input/button.ts';
import { FieldNode, TextCaretNode } from '../input/field.ts';
import { ListNode } from '../input/list.ts';
import { ScrollBarNode } from '../input/scroll-bar.ts';
import { SliderNode } from '../input/slider.ts';
import { TableNode } from '../input/table.ts';
import { ToggleNode } from '../input/toggle.ts';
import { LayoutElementNode, LayoutGroupNode } from '../layout/group.ts';
import { SoundNode, SoundVolumeNode } from '../media/sound-node.ts';
import { VideoNode } from '../media/video-node.ts';
import { FillNode } from '../nodes/fill.ts';
import { TransformInheritanceNode } from '../nodes/inheritance.ts';
import { LightMapNode } from '../nodes/light-map.ts';
import { MaskNode, MultiMaskNode } from '../nodes/mask.ts';
import { MeshNode } from '../nodes/mesh.ts';
import { SceneNode } from '../nodes/node.ts';
import { PaddingNode, ProjectionNode } from '../nodes/padding.ts';
import { ProgressNode } from '../nodes/progress.ts';
import { RenderTargetNode } from '../nodes/render-target.ts';
import { SkinnedMeshNode } from '../nodes/skinned-mesh.ts';
import { FramesNode, OffsetSpriteNode, StretchSpriteNode, TextureNode, TileSpriteNode } from '../nodes/sprite-kinds.ts';
import { SpriteNode } from '../nodes/sprite.ts';
import { ParticleNode } from '../particles/particle-node.ts';
import { StatisticsOverlay } from '../statistics/overlay.ts';
import { SdfTextNode } from '../text/distance-field.ts';
import { TextNode } from '../text/text-node.ts';

/**
 * A constructor that demands more than the game does not fit this type. Further parameters have to
 * be optional, as for `TextNode` and `ScrollBarNode`, which makers.ts gives more arguments.
 */
export type NodeClass = new (game: Game) => SceneNode;

export type AddOn = 'skeleton' | '3d';

/** Holds the place of a kind until the code of its add-on has come. */
const inAddOn = (addOn: AddOn): NodeClass =>
  class Unloaded extends SceneNode {
    /**
     * Static, so that `lackingFor` can read it from the class without making a node. For `view3D`
     * it gives '3d' until a class without such a field is registered, then undefined.
     */
    static readonly addOn = addOn;
  };
/** The add-on that has to be loaded before this kind can be used, if it isn't yet. */
export const lackingFor = (kind: Kind): AddOn | undefined => (kinds[kind] as { addOn?: AddOn }).addOn;
/** An add-on hands in its classes. */
export const registerKinds = (classes: { readonly [K in Kind]?: NodeClass }): void => void Object.assign(kinds, classes);

/** The kinds of nodes in scene files. Files hold the places in this table, so add only at its end. */
export const kinds = {
  container: SceneNode,
  button: ButtonNode,
  list: ListNode,
  toggle: ToggleNode,
  slider: SliderNode,
  sprite: SpriteNode,
  stretchSprite: StretchSpriteNode,
  progress: ProgressNode,
  text: TextNode,
  field: FieldNode,
  caret: TextCaretNode,
  fill: FillNode,
  tiles: TileSpriteNode,
  frames: FramesNode,
  mesh: MeshNode,
  target: RenderTargetNode,
  copy: TextureNode,
  area: AreaNode,
  table: TableNode,
  scrollBar: ScrollBarNode,
  video: VideoNode,
  speaker: SoundNode,
  layoutGroup: LayoutGroupNode,
  layoutElement: LayoutElementNode,
  offsetSprite: OffsetSpriteNode,
  skinnedMesh: SkinnedMeshNode,
  mask: MaskNode,
  multiMask: MultiMaskNode,
  lightMap: LightMapNode,
  inheritance: TransformInheritanceNode,
  distanceField: SdfTextNode,
  soundVolume: SoundVolumeNode,
  padding: PaddingNode,
  projection: ProjectionNode,
  particles: ParticleNode,
  emotionParticles: ParticleNode,
  blur: BlurFilterNode,
  glow: GlowFilterNode,
  colorCorrection: ColorCorrectionNode,
  displacement: DisplacementFilterNode,
  sheetDisplacement: SheetDisplacementFilterNode,
  edgeMask: EdgeMaskFilterNode,
  texturedEdgeMask: TexturedEdgeMaskFilterNode,
  batchFlush: BatchFlushNode,
  twoBoneIk: TwoBoneIkNode,
  threeBoneIk: ThreeBoneIkNode,
  blendTransform: BlendTransformNode,
  alignment: AlignmentNode,
  statistics: StatisticsOverlay,
  skeleton: inAddOn('skeleton'),
  skeletonFormat: inAddOn('skeleton'),
  view3D: inAddOn('3d'),
  node3D: inAddOn('3d'),
  camera3D: inAddOn('3d'),
  directionalCamera3D: inAddOn('3d'),
  light3D: inAddOn('3d'),
  pointLight3D: inAddOn('3d'),
  mesh3D: inAddOn('3d'),
  sized3D: inAddOn('3d'),
  text3D: inAddOn('3d'),
  bitmapText3D: inAddOn('3d'),
  pod3D: inAddOn('3d'),
  sprite3D: inAddOn('3d'),
  texture3D: inAddOn('3d'),
} satisfies Record<string, NodeClass>;
/**
 * Derived from the table, so a new entry there is a new kind at once, and `registerKinds` accepts
 * no other names.
 */
export type Kind = keyof typeof kinds;
/**
 * The place of a name here is its place in the table: container is 0, button 1, list 2. It can be
 * taken once at load, because replacing the class under an existing key leaves the order of keys
 * as it was. A name that looks like a whole number would break this, since such keys come first in
 * an object.
 */
export const kindNames = Object.keys(kinds) as Kind[];

/**
 * Walks the prototype chain, so no node has to be made. The comparison is needed because the
 * prototype of a class is no instance of that class. Placeholders extend `SceneNode` and so
 * already pass for that base before their add-on has come.
 */
export const isKind = (kind: NodeClass, base: abstract new (game: Game) => SceneNode): boolean =>
  kind === base || kind.prototype instanceof base;
