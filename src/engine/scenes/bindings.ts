import type { Source } from '../../runtime/signal.ts';
import type { Animations } from '../actions/animations.ts';
import { namedAction } from '../actions/playback.ts';
import { signalName } from '../actions/state-chart.ts';
import type { Scene } from '../actions/timeline.ts';
import { BlendTransformNode } from '../constraints/blend-transform.ts';
import { ThreeBoneIkNode, TwoBoneIkNode } from '../constraints/inverse-kinematics.ts';
import { BlurringNode } from '../filters/blur.ts';
import { MapFilterNode } from '../filters/maps.ts';
import type { Game } from '../game/game.ts';
import { AreaNode } from '../input/area.ts';
import { FieldNode, TextCaretNode } from '../input/field.ts';
import { ImageHitTester } from '../input/hit-tester.ts';
import { ScrollBarNode } from '../input/scroll-bar.ts';
import { ScrollViewNode } from '../input/scroll-view.ts';
import { LayoutElementNode, LayoutGroupNode } from '../layout/group.ts';
import { showInViewPort } from '../nodes/inheritance.ts';
import { LightMapNode } from '../nodes/light-map.ts';
import { MaskNode } from '../nodes/mask.ts';
import { SceneNode } from '../nodes/node.ts';
import { SpriteNode } from '../nodes/sprite.ts';
import { ParticleSystemNode } from '../particles/particle-node.ts';
import {
  type BlendDescription,
  blendOf,
  type DepthStencilDescription,
  described,
  effectTypes,
  type SamplerDescription,
} from '../render/render-states.ts';
import { TextNode } from '../text/text-node.ts';
import { entry } from './fields.ts';
import { each, type SceneData } from './file.ts';
import { isKind, type NodeClass } from './kinds.ts';
import { type OutputType, outputTypes } from './vocabulary.ts';

/** Ties together nodes of a scene that has just been made. */
export type Binding = (scene: Scene) => void;

/** A file while it is read. */
export interface Reading {
  readonly data: SceneData;
  readonly classes: readonly NodeClass[];
  readonly animations: Animations;
  /** Makes sure that there is such a node, and answers how to get it from a scene. */
  node<N extends SceneNode = SceneNode>(index: number, kind?: abstract new (game: Game) => N): (scene: Scene) => N;
}

type Binders = { readonly [S in keyof SceneData]?: (record: SceneData[S][number], file: Reading) => Binding | undefined };

/** A row for each section. It checks a record once, when the file is read; what it answers runs for every scene, in this order. */
const binders: Binders = {
  parentModel({ parent, node }, file) {
    const [model, follower] = [file.node(parent), file.node(node)];
    return (scene) => follower(scene).follow(model(scene));
  },

  lightMap({ lightTransform, lightMapRenderTransform, lightMap }, file) {
    const [light, space, map] = [file.node(lightTransform), file.node(lightMapRenderTransform), file.node(lightMap, LightMapNode)];
    return (scene) => void Object.assign(map(scene), { light: light(scene), renderTransform: space(scene) });
  },

  particleBlendPosition({ blendPositionModel, particleNode }, file) {
    const [model, particles] = [file.node(blendPositionModel), file.node(particleNode, ParticleSystemNode)];
    return (scene) => void (particles(scene).blendPositionModel = model(scene));
  },
  particleMagneticPoint({ magneticPointModel, particleNode }, file) {
    const [model, particles] = [file.node(magneticPointModel), file.node(particleNode, ParticleSystemNode)];
    return (scene) => void (particles(scene).magneticPointModel = model(scene));
  },
  blendNode({ blendNode, target }, file) {
    if (holds(file.data, blendNode, target)) throw new Error(`Node ${blendNode} holds its own target.`);
    const [bone, goal] = [file.node(blendNode, BlendTransformNode), file.node(target)];
    return (scene) => void (bone(scene).target = goal(scene));
  },
  twoBoneIk({ ikNode, target, bone2 }, file) {
    const [first, goal, second] = [file.node(ikNode, TwoBoneIkNode), file.node(target), file.node(bone2)];
    return (scene) => void Object.assign(first(scene), { target: goal(scene), bone2: second(scene) });
  },
  threeBoneIk({ ikNode, target, bone2, bone3 }, file) {
    const [first, goal, second, third] = [file.node(ikNode, ThreeBoneIkNode), file.node(target), file.node(bone2), file.node(bone3)];
    return (scene) => void Object.assign(first(scene), { target: goal(scene), bone2: second(scene), bone3: third(scene) });
  },
  aim({ node, target }, file) {
    const [aiming, goal] = [file.node(node), file.node(target)];
    return (scene) => void Object.assign(aiming(scene), { target: goal(scene) });
  },

  renderState({ node, blend, sampler, rasterizer, depthStencil }, file) {
    const { data } = file;
    const cut = rasterizer >= 0 && entry(data.rasterizer, rasterizer, 'rasterizer');
    const finish = {
      ...(blend >= 0 && { blend: blendOf(described<BlendDescription>(entry(data.blend, blend, 'blend'))) }),
      ...(cut && { clip: cut.scissorTestEnable }),
      ...(cut && cut.scissorTestEnable && { scissor: entry(data.rectangle, cut.scissor, 'rectangle') }),
      ...(sampler >= 0 && { sampler: { ...described<SamplerDescription>(entry(data.sampler, sampler, 'sampler')), mipLodBias: -1 } }),
      ...(depthStencil >= 0 && {
        depthStencil: described<DepthStencilDescription>(entry(data.depthStencil, depthStencil, 'depth-stencil description')),
      }),
    };
    const drawn = file.node(node);
    const viewPort = cut && cut.viewPortEnable && entry(data.rectangle, cut.viewPort, 'rectangle');
    return (scene) => {
      drawn(scene).refine(finish);
      if (viewPort) showInViewPort(drawn(scene), viewPort);
    };
  },
  renderPass({ node, effect }, file) {
    const [drawn, effects] = [file.node(node), effect.map((type) => entry(effectTypes, type, 'effect type'))];
    return (scene) => drawn(scene).refine({ effects });
  },

  textureOutput({ targetRenderer, outputTypes: types, outputNodes }, file) {
    const kind = entry(file.classes, targetRenderer, 'node');
    if (!isKind(kind, SpriteNode)) {
      if (!import.meta.env?.DEV) return undefined;
      throw new Error(`Cannot get texture source from current node (game component) '${idOf(file.data, targetRenderer)}' ${kind.name}`);
    }
    const source = file.node(targetRenderer, SpriteNode);
    const connect = types.map((type, i) => outputs[outputTypes[type]!]?.(entry(outputNodes, i, 'output node'), file));
    return (scene) => connect.forEach((output) => output?.(scene, source(scene)));
  },

  layoutElement({ group, element }, file) {
    const [holder, held] = [file.node(group, LayoutGroupNode), file.node(element, LayoutElementNode)];
    return (scene) => holder(scene).addElement(held(scene));
  },
  layoutContent({ element, content }, file) {
    if (holds(file.data, content, element)) throw new Error(`The content ${content} holds its own element.`);
    const [holder, held] = [file.node(element, LayoutElementNode), file.node(content)];
    return (scene) => holder(scene).setContent(held(scene));
  },

  scrollBars({ scrollArea, hScrollBar, vScrollBar }, file) {
    const view = file.node(scrollArea, ScrollViewNode);
    const bars = [hScrollBar, vScrollBar].filter((bar) => bar >= 0).map((bar) => file.node(bar, ScrollBarNode));
    return (scene) => bars.forEach((bar) => (bar(scene).source = view(scene)));
  },
  scrollContent({ scrollArea, content }, file) {
    if (holds(file.data, content, scrollArea)) throw new Error(`The content ${content} holds its own scroll area.`);
    const [view, held] = [file.node(scrollArea, AreaNode), file.node(content)];
    return (scene) => view(scene).add(held(scene));
  },
  textEditor({ textViewType, textView, cursorView, textEditor }, file) {
    if (textViewType !== 0 && textViewType !== 1) return undefined;
    if (holds(file.data, textView, textEditor) || holds(file.data, cursorView, textEditor)) throw new Error('A view holds its own editor.');
    const [editor, view, cursor] = [file.node(textEditor, FieldNode), file.node(textView, TextNode), file.node(cursorView, TextCaretNode)];
    return (scene) => editor(scene).bind(view(scene), cursor(scene));
  },

  imageHitTester({ image, transform, filter, edge }, file) {
    const [place, filtered] = [file.node(transform), file.node(filter)];
    return (scene) => {
      const tester = new ImageHitTester(image, place(scene), edge);
      scene.hitTesters.push(tester);
      (filtered(scene).hitTesters ??= []).push(tester);
    };
  },

  namedAction({ node, name, action }, file) {
    const [owner, timeline] = [file.node(node), file.animations.get(action)];
    return (scene) => (owner(scene).actions ??= new Map()).set(name, namedAction(owner(scene), timeline, scene));
  },

  signal({ source, name: written, parameterTypes, targetStates }, file) {
    const [sender, name] = [file.node(source), signalName(written)];
    const listeners = new Set(targetStates.map((state) => entry(file.data.state, state, 'state').node));
    return (scene) => {
      const signal: Partial<Source<unknown>> | undefined = Reflect.get(sender(scene), name);
      if (typeof signal?.add !== 'function' || signal instanceof SceneNode) throw new Error(`Node ${source} has no signal "${name}".`);
      signal.add((value) => {
        const event = { name, sender: source, parameters: parameterTypes.length > 0 ? [value] : [] };
        for (const node of listeners) scene.nodes[node]!.states!.hear(event);
      });
    };
  },
};

type Output = (receiver: number, file: Reading) => (scene: Scene, source: SpriteNode) => void;

/** Hands over the source's picture now, and every later one. */
function feed(source: SpriteNode, receiver: SceneNode, take: (picture: SpriteNode['shown']) => unknown): void {
  receiver.life.on(source.textureReady, () => void take(source.shown));
  take(source.shown);
}

const masking: Output = (receiver, file) => {
  const masked = file.node(receiver);
  return (scene, source) => {
    const node = masked(scene);
    if (node instanceof MaskNode) feed(source, node, (picture) => (node.maskModel.shown = picture));
    else if (node instanceof MapFilterNode) feed(source, node, (picture) => node.setTexture(picture));
    else node.mask = source;
  };
};
const showing: Output = (receiver, file) => {
  const sprite = file.node(receiver, SpriteNode);
  return (scene, source) => feed(source, sprite(scene), (picture) => (sprite(scene).shown = picture));
};
const occluding: Output = (receiver, file) => {
  const map = file.node(receiver, LightMapNode);
  return (scene, source) => feed(source, map(scene), (picture) => (map(scene).occlusion = picture));
};
const blurring: Output = (receiver, file) => {
  const filter = file.node(receiver, BlurringNode);
  return (scene, source) => feed(source, filter(scene), (picture) => (filter(scene).input = picture));
};
/** What a node does with the picture of another. For a type without a row nothing is connected. */
const outputs: { readonly [T in OutputType]?: Output } = {
  TEXTURE_RENDERER_OUTPUT: showing,
  BLUR_OUTPUT: blurring,
  GLOW_OUTPUT: blurring,
  MESH_OUTPUT: showing,
  QUAD_MESH_OUTPUT: showing,
  SKINNED_MESH_OUTPUT: showing,
  LIGHT_MAP_OUTPUT: occluding,
  MASK_MODEL_OUTPUT: masking,
  MULTI_MASK_MODEL_OUTPUT: masking,
};

export function bindingsOf(data: SceneData, classes: readonly NodeClass[], animations: Animations): Binding[] {
  const node: Reading['node'] = (index, kind = SceneNode as never) => {
    const found = entry(classes, index, 'node');
    if (!isKind(found, kind)) throw new Error(`Node ${index} is a ${found.name}, but should be a ${kind.name}.`);
    return (scene) => scene.nodes[index] as never;
  };
  const file = { data, classes, animations, node };
  return Object.entries(binders).flatMap(([section, bind]) =>
    each(data, section as keyof SceneData, (record) => bind(record as never, file) ?? []).flat(),
  );
}

/** Whether a node is the other one, or lies around it. */
const holds = (data: SceneData, outer: number, inner: number): boolean =>
  outer === inner || entry(data.node, outer, 'node').children.some((child) => holds(data, child, inner));

function idOf(data: SceneData, index: number): string {
  const { type, properties, values } = data.node[index]!;
  const at = properties.findIndex((property) => data.property[data.nodeType[type]!.properties[property]!]?.name === 'Id');
  return data.texts[values[at]!] ?? '';
}
