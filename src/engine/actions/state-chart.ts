/*
 * Turns the flat tables of a scene file into one tree of states for each node that has states.
 * States are made first, then linked to their parents, and transitions come last, because each
 * pass looks up what the one before has built. A transition hangs on the parent that its source
 * and target share, which is where the state machine searches for it. Rules become `test`
 * functions that the transitions carry. What is active or playing is kept by the machine, so
 * scenes can share these charts.
 */
import { logger } from '../../runtime/log.ts';
import type { Value } from '../nodes/values.ts';
import { entry } from '../scenes/fields.ts';
import { each, parametersIn, type SceneData } from '../scenes/file.ts';
import { ANY_STATE, comparers, EVENT_RULE, SIGNAL_RULE } from '../scenes/vocabulary.ts';
import type { Animations } from './animations.ts';
import { isEqual } from './interpolation.ts';
import { parallel, type Timeline } from './timeline.ts';

const log = logger('States');

/** Sent by code, or made of the signal of a node of the same scene. */
export interface StateEvent {
  readonly name: string;
  /** The node's place in the scene. */
  readonly sender?: number;
  /**
   * Rules compare these by position, and one that is missing fails its comparison.
   */
  readonly parameters: readonly unknown[];
}

/**
 * The machine tells states apart by object identity, so a state must not be copied once it is
 * linked.
 */
export interface State {
  readonly id: string;
  readonly children: State[];
  /** All its children are active at once; otherwise one at most. */
  readonly isParallel: boolean;
  /** It is entered with its parent. */
  readonly first: boolean;
  /** Plays from the moment a transition to it begins, and when that is over. */
  readonly enteringAction: Timeline | undefined;
  readonly enterAction: Timeline;
  /** Between its children. */
  readonly transitions: Transition[];
}

export interface Transition {
  /** Without one it starts in whichever state is active, even in its target. */
  readonly source: State | undefined;
  readonly target: State;
  /**
   * Without one the target is entered at once instead of after a playback.
   */
  readonly action: Timeline | undefined;
  test(event: StateEvent): boolean;
}

/** The states of one node, as its scene file describes them. All scenes of the file share it. */
export interface StateChart {
  readonly root: State;
  readonly byId: Map<string, State>;
  /** Those that code may send. */
  readonly events: Set<string>;
}

/** Files write "Clicked" where nodes have `clicked`. */
export const signalName = (name: string): string => name.charAt(0).toLowerCase() + name.slice(1);

/** By the place of their node. */
export function stateChartsOf(data: SceneData, animations: Animations): ReadonlyMap<number, StateChart> {
  const charts = new Map<number, StateChart>();
  // Groups actions by the state or transition they belong to: records (3, 7) and (3, 9) make index
  // 3 play actions 7 and 9 side by side. An index without records gives `undefined`, which callers
  // tell apart from an empty timeline.
  const actions = <K extends string>(records: readonly Record<K | 'action', number>[], key: K) => {
    const all = new Map<number, number[]>();
    for (const record of records) all.set(record[key], [...(all.get(record[key]) ?? []), record.action]);
    return (index: number) => (all.has(index) ? parallel(all.get(index)!.map(animations.get)) : undefined);
  };
  const [onEnter, onEntering] = [actions(data.onEnter, 'state'), actions(data.onEntering, 'state')];
  const onTransition = actions(data.onTransition, 'transition');
  // A state without an enter action gets this empty timeline of no duration, so its playback still
  // runs and reports its end.
  const plain = { id: '', isParallel: false, first: false, enteringAction: undefined, enterAction: parallel([]) };

  const states = each(data, 'state', ({ id, isParallel, first }, i): State => {
    const enterAction = onEnter(i) ?? plain.enterAction;
    return { id, isParallel, first, enterAction, enteringAction: onEntering(i), children: [], transitions: [] };
  });
  const parents = each(data, 'state', ({ id, node, parent }, i) => {
    entry(data.node, node, 'node');
    // Fresh arrays for each root: those spread from a shared object would mix the states of
    // different nodes.
    const chart = charts.get(node) ?? { root: { ...plain, children: [], transitions: [] }, byId: new Map(), events: new Set() };
    charts.set(node, chart);
    // Parents must come earlier, which rules out cycles and keeps the lookup of the parent's node
    // within the table.
    if (parent >= 0 && (parent >= i || data.state[parent]!.node !== node))
      throw new Error(`Its parent ${parent} is no earlier state of the same node.`);
    const around = states[parent] ?? chart.root;
    around.children.push(states[i]!);
    chart.byId.set(id, states[i]!);
    return around;
  });

  const rules = rulesOf(data);
  each(data, 'transition', ({ source, target, rule }, i) => {
    const parent = entry(parents, target, 'state');
    // `parents` holds the surrounding state of each state, or the chart's root, so siblings
    // compare as the same object.
    if (source !== ANY_STATE && entry(parents, source, 'state') !== parent) {
      if (import.meta.env?.DEV) throw new Error('source and target state parent not equal');
      return log.debug(`Transition ${i} is left out: source and target state parent not equal`);
    }
    const { test, event } = entry(rules, rule, 'rule');
    parent.transitions.push({ source: states[source], target: states[target]!, action: onTransition(i), test });
    // Reached only by transitions that are kept, so an event whose sole transition was left out
    // stays unknown to `has`. Signal rules bring no event name.
    if (event !== undefined) charts.get(data.state[target]!.node)!.events.add(event);
  });
  return charts;
}

const compare: Readonly<Record<(typeof comparers)[number], (given: any, wanted: Value) => boolean>> = {
  // `wanted` goes first because `isEqual` walks the fields of its first argument; further fields
  // of `given` don't matter.
  equal: (given, wanted) => isEqual(wanted, given),
  notEqual: (given, wanted) => !isEqual(wanted, given),
  less: (given, wanted) => given < wanted,
  lessOrEqual: (given, wanted) => given <= wanted,
  greater: (given, wanted) => given > wanted,
  greaterOrEqual: (given, wanted) => given >= wanted,
};

function rulesOf(data: SceneData): { readonly test: Transition['test']; readonly event?: string }[] {
  // Keyed by rule index; if several signals name the same rule, the last one counts.
  const signals = new Map(data.signal.flatMap((signal) => signal.targetRules.map((rule) => [rule, signal] as const)));
  return each(data, 'rule', (rule, index) => {
    const values = parametersIn(data, rule.parameterTypes, rule.parameters);
    const tests = values.map((wanted, i) => {
      const holds = compare[entry(comparers, rule.comparers[i] ?? 0, 'comparer')];
      // A missing parameter fails even under `notEqual`.
      return (given: unknown) => given !== undefined && holds(given, wanted);
    });
    if (rule.ruleType === EVENT_RULE) {
      // The first value is the event's name. The tests are cut only after each has got its
      // comparer, so `values[1]` keeps comparer 1 and meets `parameters[0]`.
      const [event, rest] = [String(values[0]), tests.slice(1)];
      return {
        event,
        test: ({ name, sender, parameters }) => name === event && sender === undefined && rest.every((test, i) => test(parameters[i])),
      };
    }
    const signal = rule.ruleType === SIGNAL_RULE ? signals.get(index) : undefined;
    // Such a rule never fires but keeps its place, as transitions refer to rules by index.
    if (!signal) return { test: () => false };
    const wanted = signalName(signal.name);
    return {
      test: ({ name, sender, parameters }) => sender === signal.source && name === wanted && tests.every((test, i) => test(parameters[i])),
    };
  });
}
