/*
 * Signs a user in on an empty device, queues records while the fake server is offline, and then
 * calls the menu's logout. The dialog is replaced by one that notes its message and agrees, so the
 * tests compare what the user is told with what the server receives. The event
 * 'user:logout-initiated' marks the moment of leaving: what has to happen before it is measured in
 * its subscriber.
 */
import { TestBed } from '@angular/core/testing';

import { EventService } from '@/core/events/event.service';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import type { Question } from '@/navigation/modals';
import { asNew } from '@/records/merge/edit';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { FarmService } from '@/server/farm-data/farm.service';
import { type FakeServer } from '@/testing/fake-server';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { SideMenuComponent } from './side-menu.component';

describe('A sign-out', () => {
  let server: FakeServer;
  // One array serves all tests. It is emptied through its length, as the constant can't be
  // assigned again.
  const asked: unknown[] = [];
  let hasLeft: boolean;

  beforeEach(async () => {
    // The sign-out's time limit needs these two functions alone. Other timers and the date stay
    // real for the code around it.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    [asked.length, hasLeft] = [0, false];
    server = (await emptyDevice()).answer('/v2/Feed/List', { responseCode: '0', timestamp: 1 });
    // The result of push is the new length, at least 1, so it counts as a yes.
    const confirm = async ({ modalMessage }: Question) => asked.push(modalMessage);
    const [show, hide] = [async () => undefined, async () => undefined];
    TestBed.configureTestingModule({
      providers: [
        { provide: AlertService, useValue: { confirm } },
        { provide: SpinnerService, useValue: { showSpinnerSendingChanges: show, dismissSpinner: hide } },
      ],
    });
    await signIn();
    TestBed.inject(EventService).subscribe('user:logout-initiated', () => (hasLeft = true));
  });
  afterEach(() => vi.useRealTimers());

  const logout = () => {
    // The component is created without its template. Its fields call inject, which needs an
    // injection context, hence the wrapper.
    const menu = TestBed.runInInjectionContext(() => new SideMenuComponent());
    // The method is protected, so the type has to be widened before it can be called from here.
    return (menu as unknown as { logout(): Promise<void> }).logout();
  };
  const saveUnheard = async (...names: string[]) => {
    // Saving without a connection leaves the records in the queue. The server is back before the
    // sign-out starts, so that it can send them.
    server.offline = true;
    for (const externalGUID of names) {
      const drench = { externalGUID, active: true, farm: { idFarmLogical: 100 } } as DrenchTreatment;
      await TestBed.inject(FarmService).save('drenchTreatments', asNew(drench));
    }
    server.offline = false;
  };

  it('asks for nothing but a yes when all is sent', async () => {
    await logout();
    expect(asked).toEqual(['Are you sure you want to log out?']);
    // With an empty queue there is no refresh either, so the feed is not asked for.
    expect([hasLeft, server.requestsTo('/v2/Feed/List')]).toEqual([true, []]);
  });

  it('says what waits, and sends it first', async () => {
    await saveUnheard('A', 'B');
    let sent = 0;
    TestBed.inject(EventService).subscribe('user:logout-initiated', () => {
      // Counted inside the subscriber: a count after the logout would also pass if the records
      // were sent too late.
      sent = server.requestsTo('/v2/Feed/Post').flatMap(({ payloads }) => payloads).length;
    });
    await logout();
    expect(asked).toEqual([expect.stringContaining('2 records have not been sent yet. They are sent now')]);
    expect(sent).toBe(2);
  });

  it('says what waits for a farm that is the user’s no more, and leaves it for others', async () => {
    await saveUnheard('A');
    // The record belongs to farm 100, and the user now has farm 200 alone. It moves from the
    // user's own queue to those left behind, so the text names the farm and nothing is posted.
    await signIn([{ id: 200 }]);
    await logout();
    expect(asked).toEqual([
      expect.stringMatching(
        /log out\?\n\n1 record of farm 100 has not been sent yet. It is sent when somebody from that farm logs in on/,
      ),
    ]);
    expect([hasLeft, server.requestsTo('/v2/Feed/Post')]).toEqual([true, []]);
  });

  it('does not wait for a silent server longer than ten seconds', async () => {
    await saveUnheard('A');
    server.hold('/v2/Feed/Post');
    const leaving = logout();
    // At 9.9 of the 10 seconds the question has been answered, but the user is still signed in.
    // Another 200 ms pass the limit, and the logout completes although the server hasn't answered.
    await vi.advanceTimersByTimeAsync(9_900);
    expect([asked, hasLeft]).toEqual([[expect.stringContaining('1 record has')], false]);
    await vi.advanceTimersByTimeAsync(200);
    await leaving;
    expect(hasLeft).toBe(true);
  });
});
