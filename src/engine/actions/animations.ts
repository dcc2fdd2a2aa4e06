import { type Ease, linear } from '../../runtime/steps.ts';
import { convert, getMethodMap, getPropertyMap, type PropertyHolder } from '../nodes/properties.ts';
import { type Value, valueTypes } from '../nodes/values.ts';
import { entry } from '../scenes/fields.ts';
import { type ActionRecord, at, parametersIn, type SceneData, valueIn } from '../scenes/file.ts';
import type { NodeClass } from '../scenes/kinds.ts';
import { ENTER_STATE, interpolations, timeFunctions } from '../scenes/vocabulary.ts';
import { bezier, cubic, quadratic, quartic, quintic, weighted } from './easing.ts';
import { isEqual, type Mix, mixes, pulledBy } from './interpolation.ts';
import { eased, empty, endless, parallel, repeat, type Scene, sequence, timed, type Timeline } from './timeline.ts';

/** Actions that one frame may have to run for one timeline. No artist needs as many; a file that asks for more would hang the game. */
const mostWork = 1_000_000;

/** Turns the action records of a scene file into timelines, each once. They may stand in any order. */
export class Animations {
  readonly #built = new Map<number, Timeline>();
  readonly #building = new Set<number>();
  readonly #targets;

  constructor(
    readonly data: SceneData,
    private readonly classes: readonly NodeClass[],
  ) {
    this.#targets = new Map(data.target.map((target) => [target.action, target]));
  }

  get = (index: number): Timeline => this.#built.get(index) ?? at(`action ${index}`, () => this.#build(index));

  #build(index: number): Timeline {
    const record = entry(this.data.actions, index, 'action');
    if (this.#building.has(index)) throw new Error('It holds itself.');
    this.#building.add(index);
    const timeline = (builders[record.kind] as Builder<ActionRecord>)(record, this, index);
    if (timeline.work > mostWork) throw new Error(`It would run ${timeline.work} actions in one frame; ${mostWork} are the most.`);
    this.#building.delete(index);
    this.#built.set(index, timeline);
    return timeline;
  }

  /** The node that an action acts on, with the name of its property or method. */
  targetOf(action: number) {
    const target = this.#targets.get(action);
    return target && { node: target.node, name: target.name, kind: entry(this.classes, target.node, 'node') };
  }

  /** Nothing where the state's animation leads back to itself. */
  lengthOfState(node: number, id: string): number | undefined {
    const { state: states, onEnter } = this.data;
    const actions = onEnter.filter(({ state }) => states[state]?.node === node && states[state].id === id).map(({ action }) => action);
    return actions.some((action) => this.#building.has(action)) ? undefined : parallel(actions.map(this.get)).duration;
  }
}

type Builder<R> = (record: R, all: Animations, index: number) => Timeline;

/** A row for each kind of record. */
const builders: { readonly [K in ActionRecord['kind']]: Builder<Extract<ActionRecord, { kind: K }>> } = {
  empty: ({ duration }) => empty(duration),
  sequence: ({ children }, all) => sequence(children.map(all.get)),
  parallel: ({ children }, all) => parallel(children.map(all.get)),
  repeat: ({ iterations, child }, all) => (iterations === 0 ? endless(all.get(child)) : repeat(iterations, all.get(child))),
  timed: ({ duration, child }, all) => timed(duration, Infinity, all.get(child)),
  timedRepeat: ({ duration, iterations, child }, all) => timed(duration, iterations || Infinity, all.get(child)),
  easedSequence({ children, timeFunction, parameters }, all) {
    const numbers = parameters.map((index) => entry(all.data.float, index, 'float'));
    return eased(timeFunctionOf(timeFunction, numbers), sequence(children.map(all.get)));
  },

  discrete({ valueType, value, duration }, all, index) {
    const property = propertyOf(all, index, valueType);
    return property ? setting(property, property.read(value), duration) : empty(duration);
  },
  linear: (record, all, index) => interpolating({ ...record, interpolation: 0, controlPoints: [0, 0, 0, 0] }, all, index),
  interpolate: interpolating,

  method({ doOnInterrupt, parameterTypes, parameters }, all, index) {
    const target = all.targetOf(index);
    if (!target) return empty(0);
    const values = parametersIn(all.data, parameterTypes, parameters);
    if (target.name === ENTER_STATE) return entering(target.node, String(values[0]), all, doOnInterrupt);
    const method = getMethodMap(target.kind).get(target.name);
    return method ? once(0, ({ nodes }) => method(nodes[target.node]!, ...values), doOnInterrupt) : empty(0);
  },
  hitTester({ duration, active, edge }, { data }, index) {
    const testers = data.imageHitTesterAction.filter(({ action }) => action === index).map(({ filter }) => filter);
    for (const tester of testers) entry(data.imageHitTester, tester, 'hit tester');
    return once(duration, ({ hitTesters }) => testers.forEach((tester) => Object.assign(hitTesters[tester]!, { active, edge })));
  },

  // Until the add-on is loaded no node has a skeleton, so they only take their time.
  addSkeletonAnimation: ({ duration }) => empty(duration),
  setSkeletonAnimation: ({ duration }) => empty(duration),
};

/** For add-ons, which know better what their kinds of records do. */
export function registerBuilder<K extends ActionRecord['kind']>(kind: K, builder: Builder<Extract<ActionRecord, { kind: K }>>): void {
  Object.assign(builders, { [kind]: builder });
}

const families = { quadratic, cubic, quartic, quintic };
function timeFunctionOf(type: number, parameters: readonly number[]): Ease {
  const curve = entry(timeFunctions, type, 'time function');
  if (curve === 'linear') return linear;
  if (curve !== 'bezier') return weighted(parameters[0] ?? 1, families[curve.family][curve.form]);
  const [x1 = 0, y1 = 0, x2 = 1, y2 = 1] = parameters;
  return bezier(x1, y1, x2, y2);
}

interface Property {
  readonly node: number;
  readonly holder: PropertyHolder;
  /** A value of the file, as the property takes it. */
  read(index: number): Value;
}

/** Nothing where the node has no such property: the action then only takes its time. */
function propertyOf(all: Animations, action: number, valueType: number): Property | undefined {
  const target = all.targetOf(action);
  const holder = target && getPropertyMap(target.kind).get(target.name);
  const type = entry(valueTypes, valueType, 'value type');
  return holder && { node: target.node, holder, read: (index) => convert(valueIn(all.data, valueType, index), type, holder, target.name) };
}

const setting = ({ node: index, holder }: Property, value: Value, duration: number): Timeline => ({
  duration,
  work: 1,
  start({ scene }) {
    const node = scene.nodes[index]!;
    let before: Value | undefined;
    return {
      seek(ms) {
        if (ms < 0 && before !== undefined) {
          holder.set(node, before);
          before = undefined;
        } else if (ms >= 0 && before === undefined) {
          before = holder.get(node);
          const wanted = holder.isTranslated ? node.game.content.translate(value as string) : value;
          if (!isEqual(before, wanted)) holder.set(node, wanted);
        }
      },
    };
  },
});

type Interpolation = Omit<Extract<ActionRecord, { kind: 'interpolate' }>, 'kind'>;

function interpolating(record: Interpolation, all: Animations, index: number): Timeline {
  const { duration } = record;
  const property = propertyOf(all, index, record.valueType);
  if (!property) return empty(duration);
  const { holder } = property;
  const [start, end] = [record.start < 0 ? undefined : property.read(record.start), property.read(record.end)];
  const mix = mixOf(record, holder);
  return {
    duration,
    work: 1,
    start({ scene }) {
      const node = scene.nodes[property.node]!;
      let from = start;
      return {
        seek(ms) {
          from ??= holder.get(node);
          holder.set(node, ms >= duration ? end : ms <= 0 ? from : mix(from, end, ms / duration));
        },
      };
    },
  };
}

function mixOf({ interpolation, controlPoints: [first, second, third, fourth] }: Interpolation, { type }: PropertyHolder): Mix {
  const mix = mixes[type];
  const along =
    (ease: Ease): Mix =>
    (from, to, part) =>
      mix(from, to, ease(part));
  switch (interpolations[interpolation]) {
    case 'INTERPOLATION_CUBIC_BEZIER':
      return along(bezier(third, fourth, first, second));
    case 'INTERPOLATION_CUBIC_BEZIER_WITH_LINEAR_TIME': {
      // Between two numbers the control points are numbers like them; between other values they are shares of the way.
      const curve = pulledBy(first, second);
      return type === 'FLOAT' ? curve : along((part) => curve(0, 1, part));
    }
    default:
      return mix;
  }
}

/** Makes a call at its begin, and no second one when time comes back over it. */
const once = (duration: number, call: (scene: Scene) => void, doOnInterrupt = false): Timeline => ({
  duration,
  work: 1,
  start({ scene }) {
    let isMade = false;
    const make = () => {
      if (isMade) return;
      isMade = true;
      call(scene);
    };
    return { seek: (ms) => ms >= 0 && make(), interrupt: () => doOnInterrupt && make() };
  },
});

/** The state plays by itself, with the time of its own node; it is over when this is. */
function entering(node: number, id: string, all: Animations, doOnInterrupt: boolean): Timeline {
  const enter = once(0, ({ nodes }) => (nodes[node]!.state = id), doOnInterrupt);
  const length = all.lengthOfState(node, id);
  return length ? sequence([{ ...enter, duration: length }, once(0, ({ nodes }) => nodes[node]!.states?.settle(id))]) : enter;
}
