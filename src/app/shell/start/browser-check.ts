/*
 * Reads the browser's name, version, system and device type from its user agent and compares the
 * version with a list of minimums. The details always go to the tracking service and the verdict
 * to the user service, but an event is sent only for an unsupported browser. The recognition
 * itself uses no services, so it can be called with any agent text.
 */
import { inject } from '@angular/core';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { AuthService } from '../../core/session/auth.service';
import { SETTINGS } from '../../platform/settings';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import type { UserDetails } from '../../core/tracking/user-event';
import { NewuserService } from '../../core/user/newuser.service';
import { UserService } from '../../core/user/user.service';
import { UtilitiesService } from '../../core/utilities/utilities.service';

/** The oldest versions that meet the security requirements of card payments. */
const oldestVersions = {
  ie: '>=11',
  edge: '>=30',
  chrome: '>=30',
  firefox: '>=27',
  safari: '>=8',
  opera: '>=17',
  android: '>=5',
};

/** Records in the event log which browser this is, and notes for the card forms whether it is too old for them. */
export async function checkBrowser(): Promise<void> {
  // Every inject has to come before the first await, because the injection context is gone after
  // it.
  const { app } = inject(SETTINGS);
  const authService = inject(AuthService);
  const userService = inject(UserService);
  const newuserService = inject(NewuserService);
  const eventTrackingService = inject(EventTrackingService);
  const ipAddress = inject(UtilitiesService).getLocal('ip') || null;

  // The verdict is split off here, so that it doesn't become part of the tracked details.
  const { supported, ...browser } = await recogniseBrowser(navigator.userAgent);
  const userDetails = { ...browser, ipAddress };
  eventTrackingService.userDetails = userDetails;
  // The phone app counts as supported whatever its agent says.
  userService.unsupportedBrowser = app || supported ? 'SUPPORTED' : 'UNSUPPORTED';
  if (userService.unsupportedBrowser === 'SUPPORTED') return;

  const { value: type, label: name } = USER_EVENT_TYPE.UNSUPPORTED_BROWSER;
  eventTrackingService.userEvent({
    prospectId: newuserService.getProspectId() ?? 0,
    userId: authService.getUserIdFromToken() ?? 0,
    ...userDetails,
    type,
    name,
  });
}

/**
 * Details that can't be recognised become null. For a browser outside the list the comparison
 * yields undefined, and the test for exactly true makes it unsupported.
 */
export async function recogniseBrowser(agent: string): Promise<UserDetails & { supported: boolean }> {
  // Loaded on demand, which keeps the library out of the code that is needed first.
  const { default: bowser } = await import('bowser');
  const parser = bowser.getParser(agent);
  return {
    browser: parser.getBrowserName() || null,
    browserVersion: parser.getBrowserVersion() || null,
    oS: parser.getOSName() || null,
    device: parser.getPlatformType() || null,
    agent,
    supported: parser.satisfies(oldestVersions) === true,
  };
}
