import { expect, test } from 'vitest';
import { ClientType } from '../../net/client-types.ts';
import { getConfigPath } from './configuration.ts';
import { arrangeIcons, type FeatureIcon, featureIcons, passesSegmentFilter } from './feature-icons.ts';

const { CLANS, GLIM_CARDS, QUEST, REWARDS, GIFTS } = featureIcons;
const side = (...groups: number[][]) => ({ groups: groups.map((icons) => ({ icons })) });
const known = new Set<FeatureIcon>(['CLANS', 'GLIM_CARDS', 'QUEST', 'REWARDS', 'GIFTS']);
const passes = (icon: FeatureIcon) => passesSegmentFilter((flag) => flag !== 'Quest', icon);

test.each([
  [
    'a left group keeps one icon, its others lead the right',
    side([CLANS, GLIM_CARDS, GIFTS]),
    side([REWARDS]),
    'CLANS | GLIM_CARDS,GIFTS,REWARDS',
  ],
  [
    'an icon whose flag is off leaves its place to the next',
    side([QUEST, CLANS]),
    side([GIFTS, REWARDS, GLIM_CARDS]),
    'CLANS | GIFTS,REWARDS,GLIM_CARDS',
  ],
  [
    'unknown and repeated icons are skipped',
    side([999, CLANS], [CLANS]),
    side([CLANS, GIFTS, REWARDS, GLIM_CARDS]),
    'CLANS | GIFTS,REWARDS,GLIM_CARDS',
  ],
  ['what has no place follows at the end', side([CLANS]), side([REWARDS]), 'CLANS | REWARDS,GLIM_CARDS,GIFTS'],
])('%s', (_, leftSide, rightSide, expected) => {
  const { left, right } = arrangeIcons({ leftSide, rightSide }, (icon) => known.has(icon) && passes(icon));
  expect(`${left.join()} | ${right.join()}`).toBe(expected);
});

test('without a configuration every icon still has a place, and every new one its flag', () => {
  const { left, right } = arrangeIcons(undefined, (icon) => passes(icon) || icon === 'QUEST');
  expect([...left, ...right].toSorted()).toEqual(Object.keys(featureIcons).toSorted());
});

test.each([
  ['mobile', ClientType.PWA_IOS_FB, 'mobile'],
  ['web', ClientType.PWA_IOS_FB, 'dot_com'],
  ['web', ClientType.WEB_GUEST, 'facebook_default'],
] as const)('%s client %i asks for %s', (edition, clientType, path) => expect(getConfigPath({ edition, clientType })).toBe(path));
