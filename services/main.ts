// Runs the app and its services until the process is told to stop.

import { StartError } from './StartError.ts';
import { readSettings } from './settings.ts';
import { startServices } from './start.ts';

// Adds a timestamp to warnings and errors.
const { warn, error: fail } = console;
const time = () => new Date().toISOString();
console.warn = (...said) => warn(time(), ...said);
console.error = (...said) => fail(time(), ...said);

try {
  const services = await startServices(readSettings());
  console.info(`\n  Vorlen    ${services.address}/\n  Console   ${services.consoleAddress}\n`);
  const end = async () => {
    await services.close();
    process.exit();
  };
  process.once('SIGTERM', end);
  process.once('SIGINT', end);
} catch (error) {
  console.error(error instanceof StartError ? error.message : error);
  process.exit(1);
}
