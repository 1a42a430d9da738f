/*
 * Starts the sandbox from the command line and prints how to get in: the accounts with their
 * password and the links. The port comes from --port, else from the PORT variable, else it is
 * 4200.
 */
import { parseArgs } from 'node:util';
import { accounts, demoPassword } from './accounts.ts';
import { links } from './links.ts';
import { createSandbox } from './server.ts';

const { values: options } = parseArgs({
  options: {
    client: { type: 'string', default: 'dist/web/browser' },
    port: { type: 'string', default: process.env['PORT'] ?? '4200' },
    address: { type: 'string' },
  },
});

const server = createSandbox(options.client);

// Attached before listen, because a taken port is reported as an event and not thrown.
server.on('error', (failure: NodeJS.ErrnoException) => {
  const taken = failure.code === 'EADDRINUSE';
  console.error(
    taken ? `Port ${options.port} is taken. Choose another: npm start -- --port 4300` : failure.message,
  );
  process.exit(1);
});

server.listen(Number(options.port), 'localhost', () => {
  // Changes only the printed addresses; the server listens on localhost in any case.
  const address = options.address ?? `http://localhost:${options.port}`;
  console.log(`Vidadi runs at ${address}\n\nSign in with the password ${demoPassword} as`);
  for (const { email, title } of Object.values(accounts)) console.log(`  ${email.padEnd(26)}${title}`);
  console.log('\nor with a link, as e-mails hold them:');
  for (const name of Object.keys(links)) console.log(`  ${address}/sandbox/links/${name}`);
  console.log('\nNothing is mailed: codes and links are shown here.\n');
});
