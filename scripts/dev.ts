// The client with live reload at one address, the sandbox behind it at another.
import { spawn } from 'node:child_process';

const sandbox = ['sandbox/main.ts', '--port', '4201', '--address', 'http://localhost:4200'];
const children = [
  spawn('node', ['--watch', ...sandbox], { stdio: 'inherit' }),
  spawn('ng', ['serve'], { stdio: 'inherit' }),
];
for (const child of children)
  child.on('exit', () => {
    for (const other of children) other.kill();
  });
