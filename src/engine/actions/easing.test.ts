/*
 * Pins easing curves at four shares of the way, so a changed formula or control point shows up as
 * a number.
 */
import { expect, test } from 'vitest';
import { cubic, curves, quadratic, quartic, quintic, weighted } from './easing.ts';

/**
 * Three decimals are enough, since `bezier` only closes in on its result by halving steps.
 */
const half = (ease: (part: number) => number) => [0, 0.25, 0.5, 1].map((part) => Math.round(ease(part) * 1000) / 1000);

test.each([
  ['quadratic in', quadratic.in, [0, 0.063, 0.25, 1]],
  ['cubic out', cubic.out, [0, 0.578, 0.875, 1]],
  ['cubic in and out', cubic.inOut, [0, 0.063, 0.5, 1]],
  ['quartic out and in', quartic.outIn, [0, 0.469, 0.5, 1]],
  ['quintic in', quintic.in, [0, 0.001, 0.031, 1]],
  ['half of a quadratic in', weighted(0.5, quadratic.in), [0, 0.156, 0.375, 1]],
  ['a spring', curves.spring, [0, 0.914, 1.11, 1]],
])('%s', (_, ease, at) => {
  expect(half(ease)).toEqual(at);
});
