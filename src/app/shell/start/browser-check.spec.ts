/*
 * Tests the recognition with a table of user agents, and then the whole check with one old
 * browser. For the second test, plain objects take the place of three services, and the test reads
 * afterwards what the check has written into them.
 */
import { TestBed } from '@angular/core/testing';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { checkBrowser, recogniseBrowser } from './browser-check';

const webKit = 'AppleWebKit/537.36 (KHTML, like Gecko)';
const iPhone =
  'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko)';
const internetExplorer10 = 'Mozilla/5.0 (compatible; MSIE 10.0; Windows NT 6.2; Trident/6.0)';

describe('the browser check', () => {
  // The second test replaces a getter of the global navigator, which must not leak into other
  // tests.
  afterEach(() => vi.restoreAllMocks());

  // Chrome is accepted from version 30, so 30.0.1599.17 passes and 29.0.1547.2 fails. A browser
  // that is missing from the list of oldest versions fails whatever its version, and so does one
  // whose version can't be read.
  it.each([
    ['Chrome 30', `Mozilla/5.0 (Windows NT 6.1) ${webKit} Chrome/30.0.1599.17 Safari/537.36`, true],
    ['Chrome 29', `Mozilla/5.0 (Windows NT 6.1) ${webKit} Chrome/29.0.1547.2 Safari/537.36`, false],
    ['headless Chrome', `Mozilla/5.0 (X11; Linux) ${webKit} HeadlessChrome/158.0.0.0 Safari/537.36`, true],
    ['Chrome on iOS', `${iPhone} CriOS/120.0.6099.119 Mobile/15E148 Safari/604.1`, true],
    ['Safari 7', `Mozilla/5.0 (Macintosh; Intel Mac OS X 10_9_3) ${webKit} Version/7.0.3 Safari/537`, false],
    ['Internet Explorer 10', internetExplorer10, false],
    ['an unlisted browser', `${iPhone} GSA/300.0 Mobile/15E148 Safari/604.1`, false],
    ['a browser without a version', `${iPhone} Mobile/15E148`, false],
  ])('%s', async (_, agent, supported) => {
    expect((await recogniseBrowser(agent)).supported).toBe(supported);
  });

  it('reports an unsupported browser', async () => {
    // The check takes the agent from navigator and not from a parameter.
    vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(internetExplorer10);
    // Starts as null, so that the expected status can only come from the check.
    const userService = { unsupportedBrowser: null };
    const eventTrackingService = { userDetails: {}, userEvent: vi.fn() };
    TestBed.configureTestingModule({
      providers: [
        { provide: AuthService, useValue: { getUserIdFromToken: () => null } },
        { provide: UserService, useValue: userService },
        { provide: EventTrackingService, useValue: eventTrackingService },
      ],
    });

    // The check calls inject, which works only in an injection context.
    await TestBed.runInInjectionContext(checkBrowser);

    const browser = {
      browser: 'Internet Explorer',
      browserVersion: '10.0',
      oS: 'Windows',
      device: 'desktop',
    };
    // No address is stored in this test, and the check reports that as null.
    const userDetails = { ...browser, agent: internetExplorer10, ipAddress: null };
    expect(userService.unsupportedBrowser).toBe('UNSUPPORTED');
    expect(eventTrackingService.userDetails).toEqual(userDetails);
    // Comparing the whole list of calls also proves that the event was sent just once. The missing
    // user id arrives as 0.
    expect(eventTrackingService.userEvent.mock.calls).toEqual([
      [{ ...userDetails, prospectId: 0, userId: 0, type: 1, name: 'Unsupported Browser' }],
    ]);
  });
});
