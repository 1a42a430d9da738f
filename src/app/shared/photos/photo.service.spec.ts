/*
 * Tests PhotoService with a stubbed photo store and the HTTP testing backend of Angular, so that
 * each test decides what the store does and what the backend replies. A test starts a call of the
 * service without awaiting it, answers the expected requests in their order, and only then awaits
 * the result. Awaiting it earlier would block the test, because the reply comes from the test
 * itself.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { ProcessedPhoto } from '../../core/records/photo';
import { AuthService } from '../../core/session/auth.service';
import { tokenOf } from '../../core/session/session.testing';
import { PhotoStore } from '../../platform/photo-store/photo-store';
import { PhotoService } from './photo.service';

const photos: readonly ProcessedPhoto[] = ['one', 'two'].map((url) => ({ url, file: new Blob([url]) }));
/**
 * A negative `inHours` gives credentials that have already expired: -1 sets the expiration one
 * hour before now.
 */
const credentials = (name: string, inHours: number) => ({
  accessKeyId: name,
  secretAccessKey: '',
  sessionToken: '',
  expiration: new Date(Date.now() + inHours * 3_600_000).toISOString(),
});

describe('PhotoService', () => {
  const store = {
    validCredentials: () => null,
    setCredentials: vi.fn(),
    removeCredentials: () => undefined,
    upload: vi.fn(),
    readLink: vi.fn(),
  };
  let service: PhotoService;
  let backend: HttpTestingController;

  beforeEach(() => {
    // The store is shared by all tests, so the implementations and one-time results of an earlier
    // test must go. After the reset `upload` returns undefined, which the service takes as a
    // stored photo.
    vi.resetAllMocks();
    TestBed.configureTestingModule({ providers: [{ provide: PhotoStore, useValue: store }] });
    service = TestBed.inject(PhotoService);
    backend = TestBed.inject(HttpTestingController);
  });

  // `match` also takes the requests it finds off the backend's list of open ones, so a second call
  // doesn't return them again.
  const calls = (path: string) => backend.match(({ url }) => url.endsWith(path));
  async function answer(path: string, reply: object) {
    // The service sends a request only after earlier promises have settled. Until exactly one
    // request is there, the `expect` throws and `waitFor` tries again.
    const [call] = await vi.waitFor(() => {
      const found = calls(path);
      expect(found).toHaveLength(1);
      return found;
    });
    call.flush(reply);
    return call.request.body as unknown;
  }

  it('records the photos in the backend once all of them are stored', async () => {
    const result = service.uploadPhotosToAWS(photos, 5, 6);
    await answer('/job/getphotocredentials', { responseCode: 100, credentials: credentials('new', 1) });
    // A code other than success sets `photoError`, and the rest of the reply is passed on to the
    // caller.
    const body = await answer('/job/savephotos', { responseCode: 308, message: 'No.' });
    const record = {
      folder: expect.stringMatching(/^\d{4}\/\d{4}$/) as string,
      identifier: expect.stringMatching(/^\w{20}$/) as string,
      subject: 1,
      jobRequestId: 5,
      vehicleId: 6,
    };
    expect(body).toEqual({ photos: [record, record] });
    expect(await result).toEqual({ photoError: true, responseCode: 308, message: 'No.' });
  });

  it('records nothing if a photo could not be stored', async () => {
    // The first photo is stored and the second is refused. One refusal is enough to fail the whole
    // upload.
    store.upload.mockResolvedValueOnce(undefined).mockRejectedValueOnce(new Error('Refused'));
    const result = service.uploadPhotosToAWS(photos, 5, 6);
    await answer('/job/getphotocredentials', { responseCode: 100, credentials: credentials('new', 1) });
    expect(await result).toEqual({ photoError: true });
    expect(calls('/job/savephotos')).toEqual([]);
  });

  it('records nothing once the customer has signed out during the upload', async () => {
    const authService = TestBed.inject(AuthService);
    // The login must come before the upload, which begins to watch the session when it starts.
    authService.updateLogin(tokenOf({ userid: 7 }));
    store.upload.mockImplementation(() => authService.logout());
    void service.uploadPhotosToAWS(photos, 5, 6);
    await answer('/job/getphotocredentials', { responseCode: 100, credentials: credentials('new', 1) });
    // A timer runs after the promise callbacks that are already waiting, so a wrongly sent request
    // would be visible by now.
    await new Promise((resolve) => setTimeout(resolve));
    expect(calls('/job/savephotos')).toEqual([]);
  });

  it('signs the links with new credentials if those in the reply have expired', async () => {
    // The link names the key it was signed with, so the result shows which credentials were used.
    store.readLink.mockImplementation(
      (_place, { accessKeyId }: { accessKeyId: string }) => `by ${accessKeyId}`,
    );
    const photo = { id: 1, photoType: 1, folder: '2026/0305', identifier: 'a' };
    const result = service.fetchPhotos({ jobId: 7, includeUserSubmitted: true }, 'photos');
    await answer('/job/getphotos', {
      responseCode: 100,
      photos: [photo],
      credentials: credentials('old', -1),
    });
    await answer('/job/getphotocredentials', { responseCode: 100, credentials: credentials('new', 1) });
    expect(await result).toEqual([{ ...photo, url: 'by new' }]);
  });
});
