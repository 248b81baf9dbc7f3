// Starts the practice brokerage. Settings: PORT, PRACTICE_HOST (this machine in the local network) and WEB_APP (the
// folder of the app's web build).
import { startPractice } from './server';

const { PORT, PRACTICE_HOST, WEB_APP } = process.env;

startPractice({ port: Number(PORT || 8600), host: PRACTICE_HOST, webApp: WEB_APP }).then(
  ({ url, accounts }) => {
    const width = Math.max(...accounts.map(({ email }) => email.length));
    console.log(`\nBrokerajul de practică: ${url}\n\nConturi, toate cu parola ${accounts[0].password}:`);
    for (const { email, office, note } of accounts)
      console.log(`  ${email.padEnd(width)}  ${office.padEnd(4)}  ${note}`);
  },
  (error: NodeJS.ErrnoException) => {
    console.error(error.code === 'EADDRINUSE' ? `Port ${PORT || 8600} is taken: choose another with PORT.` : error);
    process.exit(1);
  },
);
