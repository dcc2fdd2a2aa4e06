import { type Ease, forever, linear, par, play, race, start, type Step, tween, wait } from '../../runtime/steps.ts';
import type { SceneNode } from '../nodes/node.ts';
import { rgba } from '../nodes/values.ts';
import { type ActionRecord, type SceneData, valueIn } from '../scenes/file.ts';
import { entry } from '../scenes/records.ts';
import { easings, type Method, methods, properties, type Value } from '../scenes/vocabulary.ts';
import { curves } from './easing.ts';
import type { Playing } from './states.ts';

type Animation = Step<Playing>;
type Target = SceneData['target'][number];

/** The animations of a scene file, by the place of their actions. They belong to no node yet: all scenes of the file play the same ones. */
export function animationsOf(scene: SceneData): readonly Animation[] {
  const targets = new Map(scene.target.map((target) => [target.action, entry(scene.node, target.node, 'node') && target]));
  const animations: Animation[] = [];
  for (const [i, action] of scene.actions.entries()) animations.push(animationOf(scene, action, animations, targets.get(i)));
  return animations;
}

/** `before` has those that an action may be made of, so none can hold itself. */
function animationOf(scene: SceneData, action: ActionRecord, before: readonly Animation[], target?: Target): Animation {
  const child = (index: number) => entry(before, index, 'earlier action');
  switch (action.kind) {
    case 'empty':
      return wait(action.duration);
    case 'sequence':
      return action.children.map(child);
    case 'parallel':
      return par(...action.children.map(child));
    case 'repeat':
      return repeat(action.iterations, child(action.child));
    case 'timed':
    case 'timedRepeat': {
      const times = 'iterations' in action ? action.iterations : 0;
      return race(wait(action.duration), times === 0 ? forever(child(action.child)) : repeat(times, child(action.child)));
    }
    case 'easedSequence': {
      const length = sum(action.children.map((index) => lengthOf(scene.actions, index)));
      return eased(curves[entry(easings, action.timeFunction, 'curve')], length, action.children.map(child));
    }
    case 'discrete':
      return change(target, 0, linear, valueIn(scene, action.valueType, action.value));
    case 'linear':
    case 'interpolate': {
      const value = (index: number) => (index < 0 ? undefined : valueIn(scene, action.valueType, index));
      const ease = action.kind === 'linear' ? linear : curves[entry(easings, action.curve, 'curve')];
      return change(target, action.duration, ease, value(action.end)!, value(action.start));
    }
    case 'method':
      return call(target, ...action.parameters.map((value, i) => valueIn(scene, action.parameterTypes[i]!, value)));
    default:
      throw new Error(`Nothing here can play an action of the kind "${action.kind}".`);
  }
}

/** 0 times is for ever. Such a loop goes on beside the state's animation, and nobody waits for it. */
function repeat(times: number, step: Animation): Animation {
  if (times === 0) return (playing) => void playing.loops.push(start(forever(step), playing));
  if (times > 1000) throw new Error(`It should play ${times} times. More than 1000 are only possible without end.`);
  return Array.from({ length: times }, () => step);
}

/** Plays steps that take `length` ms as if time itself began slowly or ran out. */
const eased =
  (ease: Ease, length: number, steps: Animation): Animation =>
  (playing) => {
    const action = start(steps, playing);
    let [passed, played] = [0, 0];
    return {
      tick(ms) {
        passed += ms;
        const now = passed < length ? Math.max(played, ease(passed / length) * length) : passed;
        const isOver = action.tick(now - played);
        played = now;
        return isOver;
      },
    };
  };

/** Milliseconds that an action takes; what is endless counts as nothing. */
export function lengthOf(actions: readonly ActionRecord[], index: number): number {
  const action = actions[index]!;
  switch (action.kind) {
    case 'sequence':
    case 'easedSequence':
      return sum(action.children.map((child) => lengthOf(actions, child)));
    case 'parallel':
      return Math.max(0, ...action.children.map((child) => lengthOf(actions, child)));
    case 'repeat':
      return action.iterations * lengthOf(actions, action.child);
    default:
      return 'duration' in action ? action.duration : 0;
  }
}
const sum = (numbers: readonly number[]) => numbers.reduce((total, number) => total + number, 0);

function change(target: Target | undefined, ms: number, ease: Ease, end: Value, start?: Value): Animation {
  const { node, name } = targetOf(target, Object.keys(properties));
  return ({ scene }) => {
    const changed = scene.nodes[node] as SceneNode & Record<string, Value>;
    const from = start ?? changed[name]!;
    return tween(ms, (part) => (changed[name] = part === 1 ? end : mixed(name, from, end, part)), ease);
  };
}

function mixed(name: string, from: Value, to: Value, part: number): Value {
  if (typeof from !== 'number' || typeof to !== 'number') return from;
  if (name !== 'color') return from + (to - from) * part;
  const channels = [0, 8, 16, 24].map((shift) => {
    const [start, end] = [(from >>> shift) & 255, (to >>> shift) & 255];
    return Math.min(255, Math.max(0, Math.round(start + (end - start) * part)));
  });
  return rgba(...(channels as [number, number, number, number]));
}

function call(target: Target | undefined, ...values: readonly Value[]): Animation {
  const { node, name } = targetOf(target, methods);
  const method = calls[name as Method];
  return ({ scene }) => method(scene.nodes[node]!, values);
}

const calls: { readonly [M in Method]: (node: SceneNode, values: readonly Value[]) => Animation } = {
  enter: (node, [state]) => play(node, String(state)),
  sound: (node, [name, volume]) => void node.game.sounds.play(String(name), { volume: Number(volume), from: node.assets }),
  raise: (node, [event]) => node.raise(String(event)),
};

function targetOf(target: Target | undefined, names: readonly string[]): Target {
  if (!target) throw new Error('It acts on no node.');
  if (!names.includes(target.name)) throw new Error(`It acts on "${target.name}". There are only ${names.join(', ')}.`);
  return target;
}
