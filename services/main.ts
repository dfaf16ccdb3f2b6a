// Runs the app and its services until the process is told to stop.

import { StartError } from './StartError.ts';
import { readSettings } from './settings.ts';
import { startServices } from './start.ts';

// Adds a timestamp to warnings and errors.
const { warn, error } = console;
const timestamp = () => new Date().toISOString();
console.warn = (...args) => warn(timestamp(), ...args);
console.error = (...args) => error(timestamp(), ...args);

try {
  const services = await startServices(readSettings());
  console.info(`\n  Vorlen    ${services.address}/\n  Console   ${services.consoleAddress}\n`);
  const shutDown = async () => {
    await services.close();
    process.exit();
  };
  process.once('SIGTERM', shutDown);
  process.once('SIGINT', shutDown);
} catch (error) {
  console.error(error instanceof StartError ? error.message : error);
  process.exit(1);
}
