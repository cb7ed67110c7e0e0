/*
 * Checks which fields the errors of `ErrorService` carry. The service injects nothing, so a plain
 * `new` is enough here.
 */
import { AppError } from './app-error';
import { ErrorService } from './error.service';

const errors = new ErrorService();
const refused = new TypeError('Failed to fetch');

it.each<[string, () => Promise<never>, AppError]>([
  ['a plain failure', () => errors.reject('FarmService: no farm'), {}],
  ['a failed request', () => errors.rejectHttpError('No answer', refused), { httpError: refused }],
  [
    'a failure to keep quiet about',
    () => errors.rejectWithHiddenMessage('Signed out'),
    { hideFromUser: true },
  ],
  [
    'a refusal that has its own words',
    () => errors.rejectWithNoAccessToFarmData(),
    { userVisibleMessage: 'You have no access to data for any farm.' },
  ],
])('says of %s just what the user may see', async (_, fail, fields) => {
  // Turns the rejection into a value that can be examined.
  const error = await fail().catch((reason: unknown) => reason);
  expect(error).toBeInstanceOf(AppError);
  // `toEqual` passes over fields that are `undefined`, so `{}` means that no field has a value.
  expect({ ...(error as AppError) }).toEqual(fields);
});

it('leaves it to the caller when to fail with an error that it made', () => {
  const error = errors.createUserVisibleAppError('Please connect and try again.', "You're offline.");
  // Filled by `Object.assign` and not through the constructor, so that the constructor's own work
  // is tested too.
  expect(error).toEqual(
    Object.assign(new AppError(), {
      userVisibleMessage: 'Please connect and try again.',
      userVisibleTitle: "You're offline.",
    }),
  );
});
