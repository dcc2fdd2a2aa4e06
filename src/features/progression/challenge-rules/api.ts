export { challengeDescription, type ChallengeType } from './descriptions.ts';

/** The rule of a challenge is a text with gaps, as in "Win [amount] coins in [machine]". Each gap is closed, and none lies in another. */
export const validateTemplate = (template: unknown): boolean => typeof template === 'string' && !/[[\]]/.test(template.replaceAll(gap, ''));

const gap = /\[[^[\]]*\]/g;
