import { TestBed } from '@angular/core/testing';

import { Clock } from '@/core/dates/clock';
import { OpenModal } from '@/navigation/modals';
import { NavigationService } from '@/navigation/navigation.service';
import { SettingsService } from '@/server/settings/settings.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { button, field, tap, type } from '@/testing/fields';
import { halfDay, halfDayText, nowIs } from '@/testing/treatments';

import { UpsertDoseModalPage } from './upsert-dose-modal.page';

const now = nowIs('5 Jun 16:30');

async function open(planned: string, dosed: string[] = []) {
  const close = vi.fn();
  const settings = { name: 'Aroha Winstanley of Totara Flat' };
  TestBed.configureTestingModule({
    providers: [
      { provide: OpenModal, useValue: { close } },
      { provide: Clock, useValue: { time: () => now.time, now: () => now } },
      { provide: NavigationService, useValue: {} },
      { provide: SettingsService, useValue: { loadSettings: async () => settings } },
      { provide: UserSessionService, useValue: { loadSession: async () => ({ userID: 7 }) } },
    ],
  });
  const fixture = TestBed.createComponent(UpsertDoseModalPage);
  fixture.componentRef.setInput('treatmentItemName', 'Cow 7');
  fixture.componentRef.setInput('doseButtonText', '2nd Dose');
  fixture.componentRef.setInput('date', halfDay(planned));
  fixture.componentRef.setInput('minDate', halfDay('3 Jun AM'));
  fixture.componentRef.setInput('dosed', dosed.map(halfDay));
  await fixture.whenStable();
  const give = async () => {
    await tap(fixture, 'Give 2nd Dose');
    return close.mock.lastCall?.[0].dosage;
  };
  return { fixture, give };
}

it.each([
  ['5 Jun AM', '5 Jun AM'],
  ['5 Jun PM', '5 Jun PM'],
  ['9 Jun AM', '5 Jun PM'],
])('takes a dose that was planned for %s as given on %s', async (planned, given) => {
  const { give } = await open(planned);
  expect(halfDayText((await give()).administeredDate)).toBe(given);
});

it.each([
  ['Planned: Tue 4 Jun PM', '4 Jun PM'],
  ['Now', '5 Jun PM'],
])('asks when a dose was given that was planned a day ago: "%s"', async (answer, given) => {
  const { fixture, give } = await open('4 Jun PM');
  expect(button(fixture, 'Give 2nd Dose').disabled).toBe(true);
  await tap(fixture, answer);
  expect(halfDayText((await give()).administeredDate)).toBe(given);
});

it('says that a half-day has a dose already', async () => {
  const { fixture } = await open('5 Jun AM', ['5 Jun AM']);
  const told = () => (fixture.nativeElement as HTMLElement).querySelector('[role=status]')?.textContent;
  expect(told()).toContain('count as one');
  await tap(fixture, 'PM');
  expect(told()).toBe('');
});

it('needs to know who gave it, and proposes the user', async () => {
  const { fixture, give } = await open('5 Jun AM');
  expect(field(fixture, 'Administered By')?.value).toBe('Aroha Winstanley of Totar');
  await type(fixture, 'Administered By', '');
  expect(button(fixture, 'Give 2nd Dose').disabled).toBe(true);
  await type(fixture, 'Administered By', 'Sam');
  await type(fixture, 'Note', 'Kicked');
  await tap(fixture, 'PM');
  const dose = await give();
  expect(dose).toMatchObject({ active: true, administeredBy: 'Sam', notes: 'Kicked', lastUpdatedUser: 7 });
  expect(halfDayText(dose.administeredDate)).toBe('5 Jun PM');
});
