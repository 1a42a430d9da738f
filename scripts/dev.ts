// Runs the client with live reload, and the sandbox behind it, which prints the address once the client answers there.
import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { type AddressInfo, createServer } from 'node:net';
import { setTimeout } from 'node:timers/promises';
import { parseArgs } from 'node:util';

const { values: options } = parseArgs({
  options: { port: { type: 'string', default: process.env['PORT'] ?? '4200' } },
});

/** Returns the wanted port, and fails if it is taken. For 0, it returns any free port. */
async function freePort(wanted: number): Promise<string> {
  const server = createServer().listen(wanted, 'localhost');
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  await once(server.close(), 'close');
  return String(port);
}

const children: ChildProcess[] = [];
function start(command: string, ...args: readonly string[]): void {
  const child = spawn(command, args, { stdio: 'inherit', env: { ...process.env, SANDBOX: sandbox } });
  children.push(child);
  // If one of the two programs ends, the other is of no use.
  child.on('exit', (code) => {
    for (const other of children) other.kill();
    process.exit(code ?? 1);
  });
}

const port = await freePort(Number(options.port)).catch(() => {
  console.error(`Port ${options.port} is taken. Choose another: npm run dev -- --port 4300`);
  return process.exit(1);
});
const sandboxPort = await freePort(0);
const sandbox = `http://localhost:${sandboxPort}`;
const address = `http://localhost:${port}`;

start('ng', 'serve', '--port', port);
while (!(await fetch(address).catch(() => null))) await setTimeout(500);
start('node', '--watch', 'sandbox/main.ts', '--port', sandboxPort, '--address', address);
