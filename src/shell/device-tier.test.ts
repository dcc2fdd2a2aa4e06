import { expect, test } from 'vitest';
import { tierOf } from './device-tier.ts';

test.each([
  { platform: 'android', model: '', os: '13', ramMB: 8000, tier: 'High' },
  { platform: 'android', model: '', os: '13', ramMB: 3000, tier: 'Medium' },
  { platform: 'android', model: '', os: '7.1', ramMB: 8000, tier: 'Low' },
  { platform: 'ios', model: 'iPhone11,8', os: '17.2', ramMB: 4000, tier: 'Medium' },
  { platform: 'web', model: '', os: '', ramMB: 0, tier: 'High' },
])('$platform $model $os with $ramMB MB is $tier', ({ tier, ...device }) => {
  expect(tierOf({ ...device, cpuCores: 8, screenDensity: 2.5 })).toBe(tier);
});
