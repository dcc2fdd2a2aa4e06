import { tilePackage, worldPackage } from '../../assets/faces/packages.ts';
import type { Package } from '../../assets/package.ts';
import { folderOf } from './numbers.ts';
import { faces } from './registry.ts';

/** Three packages for each machine: its tile, its world and its scenes. Its code is loaded only when the last one is made. */
export default faces.flatMap((face): Package[] => {
  const own = (file: string) => `src/machines/${folderOf(face.machine)}/${file}`;
  return [
    { ...tilePackage(face), sources: [own('face.ts')] },
    { ...worldPackage(face), sources: [own('face.ts')] },
    {
      id: `game${face.machine}`,
      type: 'games',
      lazy: true,
      scenes: async () => (await import('./scenes.ts')).scenesOf(face),
      sources: ['src/machines/scenes.ts', own('face.ts'), own('machine.ts'), own('look.ts')],
    },
  ];
});
