import { expect, test } from 'vitest';
import { Host } from '../../../runtime/host.ts';
import { provide, Scope } from '../../../runtime/inject.ts';
import { IDynamicConfig } from '../../../runtime/settings.ts';
import { imageUrl } from './images.ts';

const folder = 'https://pictures.example/albums/';

test.each([
  { folder: '', template: 'GlimCards/Reef/{0}/crab', url: 'GlimCards/Reef/small/crab', why: 'comes with the game' },
  { folder, template: '/reef/{0}/crab.png', url: `${folder}reef/small/crab.png?cache=7`, why: 'lies in the folder' },
  { folder, template: 'reef/crab.png?v=2', url: `${folder}reef/crab.png?v=2&cache=7`, why: 'has one size, and a query of its own' },
  { folder, template: 'https://brand.example/{0}.png', url: 'https://brand.example/small.png?cache=7', why: 'is somebody else’s' },
  { folder, template: '', url: '', why: 'does not exist' },
])('a picture that $why', ({ folder, template, url }) => {
  const config = { 'stage_data:collectibles_image_path': folder, OTHER_COLLECTIBLES_CACHE_ID: 7 };
  const host = new Host(new Scope('test').add(provide(IDynamicConfig, () => config)));
  expect(imageUrl(host, template, 'small')).toBe(url);
});
