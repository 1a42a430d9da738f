// The client with live reload at one address, the sandbox behind it at another.
import { spawn } from 'node:child_process';

const children = [
  spawn('node', ['--watch', 'sandbox/main.ts', '--port', '4201'], { stdio: 'inherit' }),
  spawn('ng', ['serve'], { stdio: 'inherit' }),
];
for (const child of children)
  child.on('exit', () => {
    for (const other of children) other.kill();
  });
