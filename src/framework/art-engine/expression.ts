/** The expressions of scripts: `CURRENT.Icons.WHERE(x => <x.IconId> == 7).COUNT() > 2`. They read data, and reach nothing else. */

/** The value of a name, or `undefined`. */
export type Variables = (name: string) => unknown;
type Expression = (variables: Variables) => unknown;
type Lambda = (element: unknown) => unknown;

export class ExpressionSyntaxError extends Error {
  override name = 'ExpressionSyntaxError';

  constructor(expected: string, source: string, at: number) {
    super(`Error (1, ${at + 1}): expected ${expected}\n${source}\n${'-'.repeat(at)}^`);
  }
}

export const withVariables =
  (outer: Variables, own: Readonly<Record<string, unknown>>): Variables =>
  (name) =>
    Object.hasOwn(own, name) ? own[name] : outer(name);

const isEmpty = (value: unknown) => value === undefined || value === null;

/** Scripts keep flags and numbers as texts, too. */
function plain(value: unknown): unknown {
  if (typeof value !== 'string') return value ?? null;
  if (/^(true|false)$/i.test(value)) return value.toLowerCase() === 'true';
  return /^-?\d+(\.\d+)?$/.test(value) ? Number(value) : value;
}
export const isTrue = (value: unknown): boolean => Boolean(plain(value));
const isSame = (left: unknown, right: unknown) => (plain(left) ?? false) === (plain(right) ?? false);

export const isNumber = (value: unknown): boolean => typeof plain(value) === 'number';

export function numberOf(value: unknown): number {
  const number = plain(value);
  if (typeof number !== 'number') throw new Error(`${JSON.stringify(value)} is no number`);
  return number;
}

function listOf(value: unknown): readonly unknown[] {
  if (!Array.isArray(value) && !isEmpty(value)) throw new Error(`${JSON.stringify(value)} is no list`);
  return value ?? [];
}

/** Own fields only: a script must not find its way to prototypes and constructors. */
const fieldOf = (value: unknown, name: string): unknown =>
  typeof value === 'object' && value !== null && Object.hasOwn(value, name) ? Reflect.get(value, name) : undefined;

const where = (list: unknown, holds: Lambda) => listOf(list).filter((element) => isTrue(holds(element)));
const select = (list: unknown, pick: Lambda) => listOf(list).map((element) => pick(element));

/** Each gets the value left of it first. */
const functions = new Map<string, (value: unknown, argument: any) => unknown>([
  ['WHERE', where],
  ['COUNTIF', (list, holds) => where(list, holds).length],
  ['Select', select],
  ['SelectMany', select],
  ['IsNull', isEmpty],
  ['IsNotNull', (value) => !isEmpty(value)],
  ['Round', (_, number) => Math.round(numberOf(number))],
  ['COUNT', (list) => listOf(list).length],
  ['contains', (list, wanted) => listOf(list).some((element) => isSame(element, wanted))],
]);

function call(value: unknown, name: string, args: readonly unknown[]): unknown {
  const method = fieldOf(value, name);
  if (typeof method === 'function') return Reflect.apply(method, value, args);
  const run = functions.get(name);
  if (!run) throw new Error(`There is no function ${name}. Known are ${[...functions.keys()].join(', ')}`);
  return run(value, args[0]);
}

/** The right side is read only if it is needed. */
type Operate = (left: unknown, right: () => unknown) => unknown;
const numeric =
  (operate: (left: number, right: number) => unknown): Operate =>
  (left, right) =>
    operate(numberOf(left), numberOf(right()));

/** Each line binds tighter than the one before; within a line the longer signs come first. */
const operators: readonly Readonly<Record<string, Operate>>[] = [
  { '||': (left, right) => isTrue(left) || isTrue(right()) },
  { '&&': (left, right) => isTrue(left) && isTrue(right()) },
  { '==': (left, right) => isSame(left, right()), '!=': (left, right) => !isSame(left, right()) },
  { '>=': numeric((a, b) => a >= b), '<=': numeric((a, b) => a <= b), '>': numeric((a, b) => a > b), '<': numeric((a, b) => a < b) },
  { '+': numeric((a, b) => a + b), '-': numeric((a, b) => a - b) },
  { '*': numeric((a, b) => a * b), '/': numeric((a, b) => a / b), '%': numeric((a, b) => a % b) },
];

const literals = new Map<string, unknown>([
  ['true', true],
  ['false', false],
  ['null', null],
]);

interface PathStep {
  readonly name: string;
  readonly isSafe: boolean;
  /** Only a call has them. */
  readonly args: readonly Expression[] | undefined;
}

function follow(start: unknown, steps: readonly PathStep[], variables: Variables): unknown {
  let [value, hasGivenUp] = [start, false];
  for (const { name, isSafe, args } of steps) {
    const isMissing = isEmpty(value) || (Array.isArray(value) && !Object.hasOwn(value, name));
    if (args)
      value = call(
        value,
        name,
        args.map((arg) => arg(variables)),
      );
    else if (!isMissing) value = fieldOf(value, name);
    else if ((hasGivenUp ||= isSafe)) value = undefined;
    else throw new Error(`There is no "${name}" in ${JSON.stringify(value) ?? 'nothing'}; write ".?.${name}" if it may be missing`);
  }
  return value;
}

class Parser {
  #at = 0;

  constructor(private readonly source: string) {}

  all(): Expression {
    const expression = this.#operations(0);
    if (this.#take(/$/y) === undefined) this.#fail('an operator or the end');
    return expression;
  }

  #operations(level: number): Expression {
    const row = operators[level];
    if (!row) return this.#unary();
    let result = this.#operations(level + 1);
    for (let sign; (sign = Object.keys(row).find((one) => this.#has(one)));) {
      const [left, operate, right] = [result, row[sign]!, this.#operations(level + 1)];
      result = (variables) => operate(left(variables), () => right(variables));
    }
    return result;
  }

  #unary(): Expression {
    const sign = this.#take(/[-!]/y);
    if (!sign) return this.#path(this.#primary());
    const operand = this.#unary();
    return (variables) => (sign === '-' ? -numberOf(operand(variables)) : !isTrue(operand(variables)));
  }

  #primary(): Expression {
    const number = this.#take(/\d+(?:\.\d+)?/y);
    if (number) return () => Number(number);
    const text = this.#take(/'(?:[^']|'')*'/y);
    if (text) return () => text.slice(1, -1).replaceAll("''", "'");
    if (this.#has('(')) return this.#closed(this.#operations(0), ')');
    if (this.#has('<')) return this.#closed(this.#path(this.#primary()), '>');
    if (this.#has('[')) {
      const items = this.#listUntil(']');
      return (variables) => items.map((item) => item(variables));
    }
    const name = this.#take(/[A-Za-z_#]\w*/y) ?? this.#fail('a value');
    if (literals.has(name)) return () => literals.get(name);
    if (this.#has('=>')) {
      const body = this.#operations(0);
      return (variables) => (element: unknown) => body(withVariables(variables, { [name]: element }));
    }
    if (!this.#has('(')) return (variables) => variables(name);
    const steps = [{ name, isSafe: false, args: this.#listUntil(')') }];
    return (variables) => follow(undefined, steps, variables);
  }

  #path(start: Expression): Expression {
    const steps: PathStep[] = [];
    while (this.#has('.')) {
      const isSafe = this.#take(/\?\.?/y) !== undefined;
      const name = this.#take(/\w+/y) ?? this.#fail('a field, a position or a function');
      steps.push({ name, isSafe, args: this.#has('(') ? this.#listUntil(')') : /^Is(Not)?Null$/.test(name) ? [] : undefined });
    }
    return steps.length > 0 ? (variables) => follow(start(variables), steps, variables) : start;
  }

  #listUntil(end: string): Expression[] {
    if (this.#has(end)) return [];
    const items = [this.#operations(0)];
    while (this.#has(',')) items.push(this.#operations(0));
    return this.#closed(items, end);
  }

  #closed<T>(inner: T, end: string): T {
    return this.#has(end) ? inner : this.#fail(`"${end}"`);
  }

  #has(sign: string): boolean {
    this.#skipBlanks();
    const isThere = this.source.startsWith(sign, this.#at);
    if (isThere) this.#at += sign.length;
    return isThere;
  }

  #take(pattern: RegExp): string | undefined {
    this.#skipBlanks();
    pattern.lastIndex = this.#at;
    const found = pattern.exec(this.source)?.[0];
    this.#at += found?.length ?? 0;
    return found;
  }

  #skipBlanks(): void {
    while (/\s/.test(this.source.charAt(this.#at))) this.#at++;
  }

  #fail(expected: string): never {
    throw new ExpressionSyntaxError(expected, this.source, this.#at);
  }
}

export const evalExpr = (source: string, variables: Variables): unknown => new Parser(source).all()(variables);
