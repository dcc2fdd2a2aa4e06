import { serve } from './serve.ts';

const { url } = await serve({ port: Number(process.env['PORT'] ?? 5173) });
console.log(`\n  Play at ${url}\n`);
