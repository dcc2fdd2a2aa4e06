import { spawnSync } from 'node:child_process';

const { status } = spawnSync('npx', ['--no-install', 'oxfmt', '.'], { stdio: 'inherit', shell: process.platform === 'win32' });
process.exitCode = status ?? 1;
