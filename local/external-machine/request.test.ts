/*
 * Puts a queue of prepared answers in the place of the global `fetch` and compares what `request`
 * ends with, the text or the name of the error, and how often it asked.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { RequestError, serverErrors } from '../../src/machine/external/toolkit/retry.ts';
import { request } from './request.ts';

afterEach(() => void vi.unstubAllGlobals());

/**
 * Such an answer arrives with status 200; only reading its body fails, so the error comes out of
 * `read` and not out of `fetch`.
 */
const brokenOff = () => new Response(new ReadableStream({ start: (body) => body.error(new TypeError('network error')) }));

test.each([
  { why: 'while the network is gone for a moment', answers: [new TypeError('Failed to fetch'), brokenOff()], outcome: 'lantern', asked: 3 },
  { why: 'while the server is in trouble', answers: [new Response('', { status: 502 })], outcome: 'lantern', asked: 2 },
  { why: 'but not where there is none', answers: [new Response('', { status: 404 })], outcome: 'RequestError', asked: 1 },
])('a machine asks for its picture again $why', async ({ answers, outcome, asked }) => {
  let count = 0;
  vi.stubGlobal('fetch', async () => {
    count++;
    // When the prepared answers are used up the picture comes, so two failures make three calls.
    const next = answers.shift() ?? new Response('lantern');
    if (next instanceof Error) throw next;
    return next;
  });
  const read = async (answer: Response) => {
    if (!answer.ok) throw new RequestError(answer.status);
    return answer.text();
  };
  const picture = await request('lantern.webp', read, { policies: [serverErrors(async () => {})] }).catch(({ name }) => name);
  expect([picture, count]).toEqual([outcome, asked]);
});
