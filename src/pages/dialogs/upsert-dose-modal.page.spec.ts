/*
 * Checks which half-day the dose dialog records, and who gave the dose. The helper open creates
 * the component with fixed services and inputs, and returns give, which submits and reads the
 * dosage, and pick, which plays a choice in the date picker. Unless a test says otherwise it is
 * 16:30 on 5 June, so the present half-day is 5 Jun PM.
 */
import { TestBed } from '@angular/core/testing';

import { Clock } from '@/core/dates/clock';
import { OpenModal } from '@/navigation/modals';
import { NavigationService } from '@/navigation/navigation.service';
import { SettingsService } from '@/server/settings/settings.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { button, field, tap, type } from '@/testing/fields';
import { halfDay, halfDayText, nowIs } from '@/testing/treatments';

import { UpsertDoseModalPage } from './upsert-dose-modal.page';

async function open(planned: string, dosed: string[] = [], now = nowIs('5 Jun 16:30')) {
  const [close, openModal] = [vi.fn(), vi.fn()];
  const settings = { name: 'Aroha Winstanley of Totara Flat' };
  TestBed.configureTestingModule({
    providers: [
      { provide: OpenModal, useValue: { close } },
      { provide: Clock, useValue: { time: () => now.time, now: () => now } },
      { provide: NavigationService, useValue: { openModal } },
      { provide: SettingsService, useValue: { loadSettings: async () => settings } },
      { provide: UserSessionService, useValue: { loadSession: async () => ({ userID: 7 }) } },
    ],
  });
  // Inputs are set before the first wait, so the component is first rendered with all of them in
  // place.
  const fixture = TestBed.createComponent(UpsertDoseModalPage);
  fixture.componentRef.setInput('treatmentItemName', 'Cow 7');
  fixture.componentRef.setInput('doseButtonText', '2nd Dose');
  fixture.componentRef.setInput('date', halfDay(planned));
  fixture.componentRef.setInput('minDate', halfDay('3 Jun AM'));
  fixture.componentRef.setInput('dosed', dosed.map(halfDay));
  await fixture.whenStable();
  const give = async () => {
    await tap(fixture, 'Give 2nd Dose');
    // Takes the latest call, since a test can submit more than once with the same fixture.
    return close.mock.lastCall?.[0].dosage;
  };
  // The answer has to be queued before the click that opens the picker. It is always the morning
  // of the day, so an afternoon in a result comes from the component and not from the picker.
  const pick = async (day: string) => {
    openModal.mockResolvedValueOnce({ choice: 'Confirm', selectedTimestamp: halfDay(`${day} AM`) });
    (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>('app-date-display button')!.click();
    await fixture.whenStable();
  };
  return { fixture, give, pick };
}

// One dose is planned for the present half-day and the other for four days ahead. Neither plan
// lies in the past, so there is no question to answer and the present is recorded.
it.each(['5 Jun PM', '9 Jun AM'])('takes a dose that was planned for %s as given now', async (planned) => {
  const { give } = await open(planned);
  expect(halfDayText((await give()).administeredDate)).toBe('5 Jun PM');
});

// Both plans are over by 5 Jun PM, so the button is disabled until the user says whether the dose
// was given as planned or now.
it.each([
  ['5 Jun AM', 'Planned: Wed 5 Jun AM', '5 Jun AM'],
  ['5 Jun AM', 'Now', '5 Jun PM'],
  ['4 Jun PM', 'Planned: Tue 4 Jun PM', '4 Jun PM'],
])('asks when a dose was given that was planned for %s: "%s"', async (planned, answer, given) => {
  const { fixture, give } = await open(planned);
  expect(button(fixture, 'Give 2nd Dose').disabled).toBe(true);
  await tap(fixture, answer);
  expect(halfDayText((await give()).administeredDate)).toBe(given);
});

// Picking a day fills in its latest half-day that isn't in the future. At 07:30 today gives AM, at
// 16:30 it gives PM, and yesterday gives PM.
it.each([
  ['07:30', '5 Jun', '5 Jun AM'],
  ['16:30', '5 Jun', '5 Jun PM'],
  ['16:30', '4 Jun', '4 Jun PM'],
])(
  'fills in no half-day that is to come, nor an earlier one: at %s, %s is picked',
  async (at, day, given) => {
    const { fixture, give, pick } = await open('3 Jun PM', [], nowIs(`5 Jun ${at}`));
    await pick(day);
    expect(halfDayText((await give()).administeredDate)).toBe(given);
    // Goes back to the planned afternoon and picks again, to show that the half-day selected
    // before doesn't affect the outcome.
    await tap(fixture, 'Planned: Mon 3 Jun PM');
    await pick(day);
    expect(halfDayText((await give()).administeredDate)).toBe(given);
  },
);

// The morning proposed for today must not carry over to yesterday, whose afternoon is over too.
// The half-day filled in is only a proposal, and a tap on AM still changes it.
it('fills in the afternoon of yesterday, too, where this morning was proposed', async () => {
  const { fixture, give, pick } = await open('5 Jun AM', [], nowIs('5 Jun 07:30'));
  await pick('4 Jun');
  expect(halfDayText((await give()).administeredDate)).toBe('4 Jun PM');
  await tap(fixture, 'AM');
  expect(halfDayText((await give()).administeredDate)).toBe('4 Jun AM');
});

it('says that a half-day has a dose already', async () => {
  const { fixture } = await open('5 Jun PM', ['5 Jun PM']);
  // Looks the element up at each call, so it gives the present text. The status element stays in
  // place and is merely empty when there is nothing to tell.
  const told = () => (fixture.nativeElement as HTMLElement).querySelector('[role=status]')?.textContent;
  expect(told()).toContain('count as one');
  await tap(fixture, 'AM');
  expect(told()).toBe('');
});

// The name proposed from the settings is cut to 25 characters. Clearing it disables the button,
// and the name typed instead ends up in the dose, together with the note and the ID of the
// session's user.
it('needs to know who gave it, and proposes the user', async () => {
  const { fixture, give } = await open('5 Jun PM');
  expect(field(fixture, 'Administered By')?.value).toBe('Aroha Winstanley of Totar');
  await type(fixture, 'Administered By', '');
  expect(button(fixture, 'Give 2nd Dose').disabled).toBe(true);
  await type(fixture, 'Administered By', 'Sam');
  await type(fixture, 'Note', 'Kicked');
  await tap(fixture, 'AM');
  const dose = await give();
  expect(dose).toMatchObject({ active: true, administeredBy: 'Sam', notes: 'Kicked', lastUpdatedUser: 7 });
  expect(halfDayText(dose.administeredDate)).toBe('5 Jun AM');
});
