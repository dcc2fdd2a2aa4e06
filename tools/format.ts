import { spawnSync } from 'node:child_process';

spawnSync('npx', ['--no-install', 'oxfmt', '.'], { stdio: 'inherit', shell: process.platform === 'win32' });
