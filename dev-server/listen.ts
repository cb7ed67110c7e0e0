import { once } from 'node:events';
import type { Server } from 'node:http';

/** Puts a server behind a port. When another program is there already, it says which setting names another port. */
export async function listen(server: Server, port: number, setting: string): Promise<void> {
  try {
    await once(server.listen(port), 'listening');
  } catch (failure) {
    if ((failure as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw failure;
    console.error(`Port ${port} is taken. ${setting} chooses another one.`);
    process.exit(1);
  }
}
