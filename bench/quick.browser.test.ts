import { inject } from 'vitest';
import { openDoor } from '../tools/serve.ts';
import { tryBenchmarks } from './quick.ts';

const folder = inject('bundle');
await tryBenchmarks(async () => ({ folder, open: (server) => openDoor(folder, inject('client'), server) }));
