import { TestBed } from '@angular/core/testing';

import { EventService } from '@/core/events/event.service';
import { HttpService } from '@/server/transport/http.service';
import { FakeServer } from '@/testing/fake-server';
import { startOnPhone } from '@/testing/start-on-phone';

import { type FakePhone } from '../../../e2e/phone/fake-phone.ts';
import { NetworkService } from './network.service';

describe('NetworkService on an iPhone', () => {
  let phone: FakePhone;
  let networkService: NetworkService;
  let published: string[];

  beforeAll(async () => (phone = await startOnPhone('ios')));
  beforeEach(async () => {
    await phone.resume();
    vi.useFakeTimers({ toFake: ['setTimeout'] });
    phone.network = 'wifi';
    TestBed.configureTestingModule({ providers: [new FakeServer().provide()] });
    networkService = TestBed.inject(NetworkService);
    networkService.initialize();
    const own = (published = [] as string[]);
    const eventService = TestBed.inject(EventService);
    eventService.subscribe('network:connected', (wifi) => own.push(wifi ? 'wifi' : 'connected'));
    eventService.subscribe('network:disconnected', () => own.push('gone'));
  });
  afterEach(async () => {
    await phone.pause();
    vi.useRealTimers();
  });

  const tell = (connected: boolean) => phone.tell('Network', 'networkStatusChange', { connected });
  const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1000);

  it('publishes a change at once if the phone has that status', async () => {
    for (const network of ['none', 'cellular', 'wifi'] as const) {
      await phone.changeNetwork(network);
      await seconds(0);
    }
    expect(published).toEqual(['gone', 'connected', 'wifi']);
  });

  it('waits after an early report until it is true, and then publishes the latest status once', async () => {
    phone.network = 'none';
    await tell(true);
    await seconds(6);
    await tell(true);
    phone.network = 'wifi';
    await seconds(6);
    expect(published).toEqual([]);
    await seconds(1);
    expect(published).toEqual(['wifi']);

    await tell(false);
    await seconds(3);
    expect(published).toEqual(['wifi']);
  });

  it('publishes nothing while the app is in the background', async () => {
    await phone.pause();
    await seconds(0);
    await phone.changeNetwork('none');
    await phone.resume();
    await phone.changeNetwork('wifi');
    await seconds(0);
    expect(published).toEqual(['wifi']);
  });

  it('counts as offline after a failed request, whatever the phone says', async () => {
    expect(await networkService.loadNetworkOffline()).toBe(false);
    const httpService = TestBed.inject(HttpService);
    await httpService.post('https://nowhere.example', {}, Boolean, Boolean, 1).catch(() => undefined);
    expect(await networkService.loadNetworkOffline()).toBe(true);
    httpService.clearRecentError();
    expect(await networkService.loadNetworkOffline()).toBe(false);
  });
});
