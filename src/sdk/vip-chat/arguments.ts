export class ArgumentError extends Error {}

export class NullArgumentError extends ArgumentError {
  constructor(
    readonly argName: string,
    message = '',
  ) {
    super(`The argument ${argName} is null or undefined.${message && ` ${message}`}`);
  }
}

function refuse(isWrong: boolean, argName: string, fault: string): void {
  if (isWrong) throw new ArgumentError(`The argument ${argName} ${fault}`);
}

/** Checks of what the SDK's callers give. Each fails with the first fault that it finds. */
export const Arg = {
  notNullOrUndefined(arg: unknown, argName: string): void {
    if (argName === undefined || argName === null) throw new NullArgumentError('argName');
    if (arg === undefined || arg === null) throw new NullArgumentError(argName);
  },
  notNullOrWhitespace(arg: unknown, argName: string): void {
    Arg.notNullOrUndefined(arg, argName);
    refuse(typeof arg === 'string' && arg.trim() === '', argName, 'is a string with whitespace.');
  },
  number(arg: unknown, argName: string): void {
    Arg.notNullOrWhitespace(argName, 'argName');
    Arg.notNullOrUndefined(arg, argName);
    refuse(typeof arg !== 'number', argName, 'is not a valid number.');
  },
  numberFiniteNotNaN(arg: unknown, argName: string): void {
    Arg.number(arg, argName);
    refuse(Number.isNaN(arg), argName, 'is a NaN (not a number) number.');
    refuse(!Number.isFinite(arg), argName, 'is not a finite number.');
  },
  /** Looks at the range only: fractions pass. */
  numberSafeInteger(arg: unknown, argName: string): void {
    Arg.numberFiniteNotNaN(arg, argName);
    refuse(Math.abs(arg as number) > Number.MAX_SAFE_INTEGER, argName, 'is outside the range of a safe integer.');
  },
  numberGreaterThan(value: number, arg: unknown, argName: string): void {
    Arg.numberFiniteNotNaN(value, 'value');
    Arg.number(arg, argName);
    refuse(!((arg as number) > value), argName, `must be greater than ${value} and not NaN.`);
  },
  isFunction(arg: unknown, argName: string): void {
    Arg.notNullOrUndefined(arg, argName);
    Arg.notNullOrWhitespace(argName, 'argName');
    refuse(typeof arg !== 'function', argName, 'is not a function.');
  },
  instanceOf(arg: unknown, argName: string, type: abstract new (...args: any[]) => unknown): void {
    Arg.notNullOrWhitespace(argName, 'argName');
    Arg.notNullOrUndefined(arg, argName);
    refuse(!(arg instanceof type), argName, `is not instance of ${type.name}`);
  },
};
