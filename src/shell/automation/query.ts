/*
 * Reads a query into a function and runs that on a tree of items. Small readers for signs, names
 * and literals are joined into steps, paths and operators, each yielding an `Expression` or a
 * `Step` that does nothing until it gets a `Context`. The context carries the root, the item being
 * looked at and its place among its fellows; predicates get a new one for each item they test.
 * Nothing is kept between searches, so the same query is read again each time.
 */
import { as, choice, many, readAll, type Reader, sequence, token } from './reader.ts';

/** A thing in a tree that can be searched, such as a node on the screen. Its properties are things as well. */
export interface Item {
  readonly name: string;
  readonly text: string;
  readonly parent: Item | undefined;
  readonly children: readonly Item[];
  readonly properties: readonly Item[];
  /** The one of this name, if it has one, where finding out about all of them takes long. */
  property?(name: string): readonly Item[];
}

export type Value = boolean | number | string | readonly Item[];

interface Context {
  readonly root: Item;
  readonly item: Item;
  /** Of the item among those that were found with it, counted from 1. */
  readonly position: number;
  readonly size: number;
  readonly environment: Environment;
}
type Expression = (context: Context) => Value;
type Step = (context: Context, item: Item) => readonly Item[];

/** What a query may call and name. */
export interface Environment {
  /**
   * Calls are checked against the number of parameters a function declares, the context included.
   * Optional and rest parameters would upset that count, as `length` leaves them out.
   */
  readonly functions: Readonly<Record<string, (context: Context, ...args: Value[]) => Value>>;
  readonly variables: Readonly<Record<string, Value>>;
}

/**
 * Searches a tree, in the language XPath: `//popup//closeBtn`, `//games/*[3]`, `//WinValueTxt[@text != '0']`.
 * Items come in the order in which they are found, each of them once.
 */
export const search = (query: string, root: Item, environment: Environment = core): Value =>
  readAll(expression, query)({ root, item: root, position: 1, size: 1, environment });

// --- values ---

const isSet = (value: Value): value is readonly Item[] => Array.isArray(value);
const kindOf = (value: Value) => (isSet(value) ? 'node set' : typeof value);
/**
 * A set speaks through its first item, and an empty set is an empty text.
 */
const textOf = (value: Value): string => (isSet(value) ? (value[0]?.text ?? '') : String(value));
/**
 * Any text that isn't empty is true, even '0'.
 */
const isTrue = (value: Value): boolean => (isSet(value) ? value.length > 0 : Boolean(value));
/** A text counts as the number with which it begins. */
const numberOf = (value: Value): number =>
  typeof value === 'boolean' ? Number(value) : Number(/^\s*(-?(?:\d+\.?\d*|\.\d+))/.exec(textOf(value))?.[1] ?? NaN);

type Operate = (left: Value, right: Value) => Value;

/** A set is what one of its items is. */
const compared =
  (test: (left: Value, right: Value) => boolean): Operate =>
  (left, right) => {
    // One fitting item is enough, so `=` and `!=` are no opposites: locks with 5 and 12 are both
    // `= 5` and `!= 5`, and an empty set is neither. Two sets are compared item by item, as the
    // inner call takes the right one apart.
    if (isSet(left) && typeof right !== 'boolean') return left.some(({ text }) => compared(test)(text, right));
    if (isSet(right) && typeof left !== 'boolean') return right.some(({ text }) => compared(test)(left, text));
    return test(left, right);
  };
/**
 * A boolean on either side makes both booleans, else a number makes both numbers. A text without a
 * number becomes NaN, which equals nothing.
 */
function isSame(left: Value, right: Value): boolean {
  const kinds = new Set([typeof left, typeof right]);
  const read = kinds.has('boolean') ? isTrue : kinds.has('number') ? numberOf : textOf;
  return read(left) === read(right);
}
const computed =
  (name: string, compute: (left: number, right: number) => number): Operate =>
  (left, right) => {
    if (typeof left === 'boolean' || typeof right === 'boolean') throw cannot(name, left, right);
    return compute(numberOf(left), numberOf(right));
  };
const cannot = (name: string, left: Value, right: Value) => new Error(`can't compute ${name} of ${kindOf(left)} and ${kindOf(right)}`);

/** Each line binds tighter than the one before. */
const operators: readonly Readonly<Record<string, Operate>>[] = [
  { or: (left, right) => isTrue(left) || isTrue(right) },
  { and: (left, right) => isTrue(left) && isTrue(right) },
  { '=': compared(isSame), '!=': compared((left, right) => !isSame(left, right)) },
  {
    '<=': compared((left, right) => numberOf(left) <= numberOf(right)),
    '<': compared((left, right) => numberOf(left) < numberOf(right)),
    '>=': compared((left, right) => numberOf(left) >= numberOf(right)),
    '>': compared((left, right) => numberOf(left) > numberOf(right)),
  },
  { '+': computed('plus', (left, right) => left + right), '-': computed('minus', (left, right) => left - right) },
  {
    '*': computed('multiply', (left, right) => left * right),
    div: computed('divide', (left, right) => left / right),
    mod: computed('modulo', (left, right) => left % right),
  },
  {
    '|'(left, right) {
      if (!isSet(left) || !isSet(right)) throw cannot('union', left, right);
      // The left items come first, then those of the right that are new, whatever their order in
      // the tree.
      return unique([...left, ...right]);
    },
  },
];

const core: Environment = {
  functions: {
    boolean: (_, value) => isTrue(value!),
    not: (_, value) => !isTrue(value!),
    true: () => true,
    false: () => false,
    // Reading stops at the first character that can't belong to the number, so '1,000' gives 1.
    number: (_, value) => numberOf(value!),
    string: (_, value) => textOf(value!),
    contains: (_, text, part) => textOf(text!).includes(textOf(part!)),
    'starts-with': (_, text, part) => textOf(text!).startsWith(textOf(part!)),
    count: (_, set) => (isSet(set!) ? set.length : 1),
    position: ({ position }) => position,
    last: ({ size }) => size,
  },
  variables: {},
};

// --- paths ---

const unique = (items: readonly Item[]) => [...new Set(items)];
/** Tools look for nodes many times a second, among thousands: so all go into one list. */
function below({ children }: Item, found: Item[] = []): Item[] {
  // Each child goes in before what lies below it, so items stand in the order of the tree.
  for (const child of children) {
    found.push(child);
    below(child, found);
  }
  return found;
}
/**
 * The nearest comes first, so `ancestor::*[1]` is the parent.
 */
const above = ({ parent }: Item): Item[] => (parent ? [parent, ...above(parent)] : []);
const beside = (item: Item, direction: 1 | -1): Item[] => {
  const all = item.parent?.children ?? [];
  const at = all.indexOf(item);
  // Reversed, so that `preceding-sibling::*[1]` is the direct neighbour. An item not among the
  // children has index -1, which `slice` would take as counted from the end.
  return direction > 0 ? all.slice(at + 1) : all.slice(0, Math.max(at, 0)).reverse();
};

/**
 * The keys are also the axis names that a query may use, as the reader of axes is made from them.
 */
const axes: Readonly<Record<string, (item: Item) => readonly Item[]>> = {
  self: (item) => [item],
  child: ({ children }) => children,
  parent: ({ parent }) => (parent ? [parent] : []),
  attribute: ({ properties }) => properties,
  descendant: (item) => below(item),
  'descendant-or-self': (item) => below(item, [item]),
  ancestor: above,
  'ancestor-or-self': (item) => [item, ...above(item)],
  'following-sibling': (item) => beside(item, 1),
  'preceding-sibling': (item) => beside(item, -1),
};
const along =
  (axis: string): Step =>
  (_, item) =>
    axes[axis]!(item);

function fitting(items: readonly Item[], predicates: readonly Expression[], context: Context): readonly Item[] {
  return predicates.reduce(
    (left, predicate) =>
      left.filter((item, i) => {
        const value = predicate({ ...context, item, position: i + 1, size: left.length });
        return typeof value === 'number' ? value === i + 1 : isTrue(value);
      }),
    items,
  );
}
/**
 * Duplicates go after each step, not just at the end, so later steps don't repeat work for an item
 * reached twice.
 */
const walk = (start: readonly Item[], steps: readonly Step[], context: Context) =>
  steps.reduce((items, step) => unique(items.flatMap((item) => step(context, item))), start);

// --- the language ---

const escaped = (text: string) => text.replace(/\W/g, String.raw`\$&`);
const sign = (text: string) => token(text, new RegExp(escaped(text)));
const nothing = sequence();
const literal = token('Literal', /"([^"]*)"|'([^']*)'/);

/**
 * `operations` is defined last and is itself built from `expression`. Looking it up only when a
 * query is read breaks that circle; a direct assignment here would fail on loading.
 */
const expression: Reader<Expression> = (text, at) => operations(text, at);

const predicate = as(sequence(sign('['), expression, sign(']')), ([, inner]) => inner);
const axis = choice(
  token('an axis', new RegExp(`(${Object.keys(axes).join('|')})::`)),
  as(sign('@'), () => 'attribute'),
);
/**
 * A hyphen belongs to the name, so `a-1` is one name and a subtraction needs a blank before its
 * sign.
 */
const nameTest = token('a name', /\*|node\(\)|[\w-][\w.-]*/);
/** What has this name among all that lies on the axis. */
function named(name: string, axis: string, item: Item): readonly Item[] {
  if (name === '*' || name === 'node()') return axes[axis]!(item);
  if (axis === 'attribute' && item.property) return item.property(name);
  // No match gives an empty set, not an error.
  return axes[axis]!(item).filter((one) => one.name === name);
}
const step = choice<Step>(
  as(token('AbbreviatedStep', /\.\./), () => along('parent')),
  as(token('AbbreviatedStep', /\./), () => along('self')),
  as(
    sequence(
      choice(
        axis,
        as(nothing, () => 'child'),
      ),
      nameTest,
      many(predicate),
    ),
    ([axis, name, predicates]) =>
      (context, item) =>
        fitting(named(name, axis, item), predicates, context),
  ),
);
/** `//` is short for all that lies below. */
const slash = choice<readonly Step[]>(
  as(token('DeepStepDelimiter', /\/\//), () => [along('descendant-or-self')]),
  as(sign('/'), () => []),
);
/**
 * `//` adds a step of its own: `//tile` takes the root and all below it, then their children named
 * `tile`. The root is nobody's child, so `//` never finds it by name.
 */
const further = as(many(as(sequence(slash, step), ([before, step]) => [...before, step])), (steps) => steps.flat());

/**
 * Without a slash a path starts from the item at hand, so in a predicate `[lock]` looks inside
 * each candidate, while `[/bar]` starts from the root again.
 */
const path = choice<Expression>(
  as(
    sequence(step, further),
    ([first, steps]) =>
      (context) =>
        walk([context.item], [first, ...steps], context),
  ),
  as(
    sequence(slash, step, further),
    ([before, first, steps]) =>
      (context) =>
        walk([context.root], [...before, first, ...steps], context),
  ),
  as(sign('/'), () => ({ root }) => [root]),
);

const args = choice(
  as(sequence(expression, many(as(sequence(sign(','), expression), ([, next]) => next))), ([first, others]) => [first, ...others]),
  as(nothing, () => []),
);
/**
 * `node(` is kept out of the function names, as `node()` is a test in a path.
 */
const call = as(
  sequence(token('a function', /(?!node\()[\w-]+/), sign('('), args, sign(')')),
  ([name, , args]): Expression =>
    (context) => {
      // Looked up only when evaluated, so an unknown function in a predicate goes unnoticed while
      // there are no items to test.
      const run = context.environment.functions[name];
      if (!run) throw new Error(`evaluated a function which is not defined: ${name}`);
      // The context isn't counted: `not` declares two parameters and takes one, `true` declares
      // none and takes none.
      if (args.length !== Math.max(run.length - 1, 0)) throw new Error(`Incorrect parameter count: ${name}`);
      return run(context, ...args.map((arg) => arg(context)));
    },
);
const variable = as(token('a variable', /\$([\w-]+)/), (name): Expression => ({ environment }) => {
  const value = environment.variables[name];
  // Only `undefined` counts as missing; 0, false and an empty text are proper values.
  if (value === undefined) throw new Error(`evaluated a variable which is not defined: ${name}`);
  return value;
});
const filter = as(
  sequence(
    choice<Expression>(
      as(literal, (text) => () => text),
      as(token('a number', /-?(?:\d+\.?\d*|\.\d+)/), (number) => () => Number(number)),
      variable,
      call,
      as(sequence(sign('('), expression, sign(')')), ([, inner]) => inner),
    ),
    many(predicate),
    further,
  ),
  ([inner, predicates, steps]): Expression =>
    (context) => {
      const value = inner(context);
      // Here predicates count over the whole set: `(//row)[9]` is the ninth row of all, where
      // `//row[9]` needs a parent with nine rows of its own.
      return isSet(value) ? walk(fitting(value, predicates, context), steps, context) : value;
    },
);

/**
 * Starts from the last row, whose operands are filters and paths, and wraps each looser row around
 * it, so `1 + 2 * 3` is 7. Within a row it goes from left to right: `10 - 4 - 3` is 3. Both sides
 * are evaluated before the operator runs, so `true() or shout(1)` still fails.
 */
const operations = operators.reduceRight<Reader<Expression>>(
  (tighter, row) => {
    // The pattern takes the first sign that fits, so in a row `<=` must stand before `<`.
    const signs = Object.keys(row).map(escaped).join('|');
    const operator = as(token('an operator', new RegExp(signs)), (sign) => row[sign]!);
    return as(sequence(tighter, many(sequence(operator, tighter))), ([first, others]) =>
      others.reduce<Expression>(
        (left, [operate, right]) =>
          (context) =>
            operate(left(context), right(context)),
        first,
      ),
    );
  },
  choice(filter, path),
);
