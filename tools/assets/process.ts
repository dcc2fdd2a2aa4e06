import { once } from 'node:events';

/** Loads what takes long, and builds when it gets the word. The drawings are read only then, as they are by that time. */
const leave = () => process.exit();
process.once('disconnect', leave); // whoever has started this has gone
await Promise.all([import('sharp'), import('@resvg/resvg-js'), once(process, 'message')]);
process.off('disconnect', leave).disconnect();
await import('./build.ts');
