/*
 * Checks how `OpenAppointment.save` goes on after a request that fails and after a time that can't
 * be sent. The job service is replaced by mocks, and `stored` plays the backend's record: a change
 * of the place writes to it, and loading the jobs reads it. Both tests save the same wishes twice
 * and look at which requests the second attempt still makes.
 */
import { TestBed } from '@angular/core/testing';
import { JobService } from '../../core/jobs/job.service';
import type { Job } from '../../core/records/job';
import type { Location } from '../../core/records/location';
import { done, failed } from '../../core/requests/outcome';
import { answered, refused } from '../../core/requests/call.testing';
import { UserService } from '../../core/user/user.service';
import { timestampFromDate } from '../../core/utilities/dates';
import { locationDetailsOf } from '../../shared/location/location-details';
import { OpenAppointment } from './open-appointment';
import type { WantedChanges } from './wanted-changes';

const home: Location = { id: 1, notes: 'Left', keyDetails: 'Ring' };
const work: Location = { id: 2, notes: 'Level B2', keyDetails: 'Desk' };
/**
 * The two booking hours matter below, as the end of a new time is calculated from them. The
 * `updateDate` values are plain words that show which save a version comes from.
 */
const job: Job = {
  id: 302,
  jobRequestId: 1302,
  status: 3,
  locationId: 1,
  startDate: '2027-03-02 09:00:00',
  endDate: '2027-03-02 11:00:00',
  bookingHours: 2,
  updateDate: 'as loaded',
};

describe('OpenAppointment', () => {
  const saved = (fields = {}) => answered({ responseCode: 100, ...fields });
  const jobs = {
    updateJob: vi.fn(),
    updateJobNotes: vi.fn(),
    rescheduleJob: vi.fn(),
    getBookingHours: vi.fn(),
  };
  let appointment: OpenAppointment;
  let stored: Job;

  // The reset also removes the mocks' behaviour, so it has to be set up again for each test.
  beforeEach(() => {
    vi.resetAllMocks();
    stored = job;
    jobs.updateJob.mockImplementation((body: Job) => {
      stored = { ...body, updateDate: 'after the place' };
      return saved({ job: stored });
    });
    jobs.rescheduleJob.mockImplementation(() => saved());
    jobs.updateJobNotes.mockImplementation(() => saved({ fetchDate: 'after the notes' }));
    TestBed.configureTestingModule({ providers: [{ provide: JobService, useValue: jobs }] });
    // Reads `stored` at the time of the call, so a refresh sees the place that was saved before
    // the failure.
    vi.spyOn(TestBed.inject(UserService), 'getAllJobs').mockImplementation(() =>
      answered({ responseCode: 100, jobs: [stored] }),
    );
    // The class calls `inject` in its field initialisers, which works only in an injection
    // context.
    appointment = TestBed.runInInjectionContext(() => new OpenAppointment('test'));
  });

  function wanted(location: Location, time: string): WantedChanges {
    const startTime = timestampFromDate(`2027-03-02 ${time}:00`);
    const schedule = { startTime, times: [{ startDate: '', endDate: '' }], dateTimeConfirmed: true } as const;
    return { location, details: locationDetailsOf(location), schedule, externalId: '', authorization: 'C-1' };
  }

  it('stops at the first request that fails, and sends only the remaining changes the next time', async () => {
    appointment.open(job, [home, work]);
    // Applies to one call only; the next attempt gets the successful answer from `beforeEach`.
    jobs.rescheduleJob.mockReturnValueOnce(refused({ responseCode: 305, message: 'Taken' }));
    expect(await appointment.save(wanted(work, '13:00'))).toEqual(failed(305, 'Taken'));
    expect(jobs.updateJobNotes).not.toHaveBeenCalled();

    // The failure left the appointment in doubt, so this save first loads the record, which
    // already contains the new place. Only the time and the notes remain.
    expect(await appointment.save(wanted(work, '13:00'))).toEqual(done(null));
    expect(jobs.updateJob).toHaveBeenCalledTimes(1);
    expect(jobs.updateJob.mock.calls[0][0]).toMatchObject({ locationId: 2, locationNotes: 'Level B2' });
    // 13:00 plus two hours ends at 15:00. The `refreshDate` proves that the request is based on
    // the version that the first attempt produced.
    expect(jobs.rescheduleJob.mock.lastCall?.[0]).toMatchObject({
      startDate: '2027-03-02 13:00:00',
      endDate: '2027-03-02 15:00:00',
      refreshDate: 'after the place',
    });
    expect(jobs.updateJobNotes).toHaveBeenCalledTimes(1);
  });

  it('saves the other changes while the length is unknown, and the time as soon as it is known', async () => {
    appointment.open({ ...job, bookingHours: undefined }, [home]);
    // Without a length there is no end time, so the step reports a problem without sending
    // anything, and the save goes on to the notes.
    jobs.getBookingHours.mockReturnValueOnce(refused({ responseCode: 202 }));
    const problem = { header: '', message: 'Invalid start time.' };
    expect(await appointment.save(wanted(home, '13:00'))).toEqual(done(problem));
    expect(jobs.rescheduleJob).not.toHaveBeenCalled();
    expect(jobs.updateJobNotes).toHaveBeenCalledTimes(1);

    // The second attempt asks for the length again, gets two hours and can now send the time.
    jobs.getBookingHours.mockReturnValueOnce(saved({ bookingHours: 2 }));
    expect(await appointment.save(wanted(home, '13:00'))).toEqual(done(null));
    expect(jobs.rescheduleJob.mock.lastCall?.[0]).toMatchObject({ endDate: '2027-03-02 15:00:00' });
  });
});
