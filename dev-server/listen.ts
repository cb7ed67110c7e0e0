import { once } from 'node:events';
import type { Server } from 'node:http';

/**
 * Puts a server behind a port, for this machine alone. Others reach it at the address that `HOST` names, but never a
 * test's, which takes any free port. When a port is taken, it says which setting chooses another one.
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
