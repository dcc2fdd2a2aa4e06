import { expect, test } from 'vitest';
import { Arg, NullArgumentError } from './arguments.ts';
import { CancellationTokenSource } from './cancellation.ts';
import { HttpHeaders } from './http/headers.ts';
import { HttpClientError, HttpResponse, HttpResponseContentReadError } from './http/messages.ts';
import { NoResponseRetryPolicy, ServerErrorsRetryPolicy } from './retry-policies.ts';
import { ArrayJoinStringBuilder, LineEnding } from './string-builder.ts';

const none = undefined as never;

test.each<[() => void, string]>([
  [() => Arg.notNullOrUndefined(none, 'url'), 'The argument url is null or undefined.'],
  [() => Arg.notNullOrUndefined(1, none), 'The argument argName is null or undefined.'],
  [() => Arg.notNullOrWhitespace(' \t', 'url'), 'The argument url is a string with whitespace.'],
  [() => Arg.number('1', 'period'), 'The argument period is not a valid number.'],
  [() => Arg.number(1, ' '), 'The argument argName is a string with whitespace.'],
  [() => Arg.numberFiniteNotNaN(NaN, 'period'), 'The argument period is a NaN (not a number) number.'],
  [() => Arg.numberFiniteNotNaN(-Infinity, 'period'), 'The argument period is not a finite number.'],
  [() => Arg.numberSafeInteger(2 ** 53, 'id'), 'The argument id is outside the range of a safe integer.'],
  [() => Arg.numberSafeInteger(1.5, 'id'), ''],
  [() => Arg.numberGreaterThan(0, 0, 'period'), 'The argument period must be greater than 0 and not NaN.'],
  [() => Arg.numberGreaterThan(0, NaN, 'period'), 'The argument period must be greater than 0 and not NaN.'],
  [() => Arg.numberGreaterThan(NaN, 1, 'period'), 'The argument value is a NaN (not a number) number.'],
  [() => Arg.numberGreaterThan(0, Infinity, 'period'), ''],
  [() => Arg.isFunction({}, 'done'), 'The argument done is not a function.'],
  [() => Arg.instanceOf([], 'headers', Map), 'The argument headers is not instance of Map'],
  [
    () => {
      throw new NullArgumentError('url', 'The chat needs it.');
    },
    'The argument url is null or undefined. The chat needs it.',
  ],
])('%s: "%s"', (check, message) => {
  let failure = '';
  try {
    check();
  } catch (error) {
    failure = (error as Error).message;
  }
  expect(failure).toBe(message);
});

test('a source cancels once, and those who wait go on after it', async () => {
  const source = new CancellationTokenSource();
  const heard: string[] = [];
  source.token.throwIfRequested();
  void source.token.onCancel.then(({ message }) => heard.push(message));
  source.cancel();
  source.cancel();
  expect(heard).toEqual([]);
  await source.token.onCancel;
  expect(heard).toEqual(['Cancellation requested asynchronously by the token source']);
  expect(() => source.token.throwIfRequested()).toThrow('Cancellation requested synchronously by the token source');
});

test('lines end as they should', () => {
  const written = [LineEnding.CRLF, LineEnding.None].map((ending) => {
    const builder = new ArrayJoinStringBuilder(ending);
    for (const line of ['a', '', 'b']) builder.appendLine(line);
    return builder.toString();
  });
  expect(written).toEqual(['a\r\n\r\nb\r\n', 'ab']);
  expect(() => new ArrayJoinStringBuilder(4 as never)).toThrow('Unknown line ending is provided.');
});

test('headers leave as they came, and are found in any case', () => {
  const headers = new HttpHeaders(new Map([['X-Tier', ['Gold']]]));
  headers.addMany([['x-tier', 'Silver']]);
  expect(Array.from(headers.entries.keys())).toEqual(['X-Tier', 'x-tier']);
  expect([headers.get('x-TIER'), headers.getLowered('X-Tier'), headers.get('none')]).toEqual([['Gold'], ['silver'], []]);
  expect([headers.containsPartialValue('X-TIER', 'SIL'), headers.containsPartialValue('none', 'x')]).toEqual([true, false]);
});

test('a policy tells which attempts are worth another one', () => {
  const [overloaded, silent] = [new ServerErrorsRetryPolicy(), new NoResponseRetryPolicy()];
  const answer = (status: number) => new HttpResponse(new HttpHeaders(), status);
  const answers = [
    [503, 2],
    [503, 3],
    [499, 0],
    [600, 0],
  ].map(([status, attempt]) => overloaded.retryOnResponse(answer(status!), attempt!));
  const errors = [new HttpResponseContentReadError('', answer(200)), new HttpClientError('')];
  expect([answers, errors.map((error) => silent.retryOnError(error, 0))]).toEqual([
    [true, false, false, false],
    [true, false],
  ]);
  expect([0, 1, 2].map((attempt) => silent.delayDelta(attempt))).toEqual([100, 200, 400]);
  expect(() => new ServerErrorsRetryPolicy(0)).toThrow('The argument attemptLimit must be greater than 0 and not NaN.');
  expect(() => new ServerErrorsRetryPolicy(1, NaN)).toThrow('The argument baseDelayMs is a NaN');
});
