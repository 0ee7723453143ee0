import { Service, inject } from '@angular/core';
import { Client, ConnectionOptions, Interceptor, TokenStorage } from '@sdk';
import { ShellService } from './shell/shell-service';

/** Makes clients of the platform. The frame is busy while any of them has a request under way. */
@Service()
export class PlatformClients {
  private readonly shell = inject(ShellService);
  private running = 0;

  create(options: ConnectionOptions, tokens?: TokenStorage, interceptor?: Interceptor): Client {
    const client = new Client(options, tokens, interceptor);
    client.start = () => {
      if (this.running++ === 0) this.shell.busy = true;
    };
    client.end = () => {
      if (--this.running === 0) this.shell.busy = false;
    };
    return client;
  }
}
