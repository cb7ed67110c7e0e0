import { once } from 'node:events';
import type { Server } from 'node:http';

/**
 * Makes a server listen on a port of this machine, or on the address in `HOST`. Tests use any free port, and are never
 * reached from elsewhere. If the port is taken, the error names the setting for another one.
 */
export async function listen(server: Server, port: number, setting: string): Promise<void> {
  try {
    await once(server.listen(port, (port && process.env['HOST']) || 'localhost'), 'listening');
  } catch (failure) {
    if ((failure as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw failure;
    console.error(`Port ${port} is taken. ${setting} chooses another one.`);
    process.exit(1);
  }
}
