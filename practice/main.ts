// Starts the practice brokerage. Environment variables:
// - PORT
// - WEB_APP: the folder of the app's web build
// - PRACTICE_HOST: the host name or IP address at which phones can reach this computer. Defaults to its address in the
//   local network. With "localhost", other devices can't connect.
import { networkInterfaces } from 'node:os';
import { startPractice } from './server';

const { PORT, PRACTICE_HOST, WEB_APP } = process.env;

const networkAddress = () =>
  Object.values(networkInterfaces())
    .flat()
    .find((one) => one?.family === 'IPv4' && !one.internal)?.address;
const host = PRACTICE_HOST || networkAddress();
const isLocalOnly = !host || host === 'localhost';

void startPractice({ port: Number(PORT || 8600), host: isLocalOnly ? undefined : host, webApp: WEB_APP }).then(
  ({ url, accounts }) => {
    const width = Math.max(...accounts.map(({ email }) => email.length));
    console.log(`\nBrokerajul de practică: ${url}\n\nConturi, toate cu parola ${accounts[0].password}:`);
    for (const { email, office, note } of accounts)
      console.log(`  ${email.padEnd(width)}  ${office.padEnd(4)}  ${note}`);
    const networkUrl = url.replace('localhost', host ?? '');
    if (!isLocalOnly) console.log(`\nȘi rețeaua ta intră, la ${networkUrl}. Cu PRACTICE_HOST=localhost intri doar tu.`);
    console.log('\nClienții adevărați n-au ce căuta aici: parolele sunt la vedere, iar datele se pierd la oprire.');
  },
  (error: NodeJS.ErrnoException) => {
    console.error(error.code === 'EADDRINUSE' ? `Port ${PORT || 8600} is taken: choose another with PORT.` : error);
    process.exit(1);
  },
);
