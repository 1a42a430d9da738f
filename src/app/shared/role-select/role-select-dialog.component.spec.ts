/*
 * Opens the role dialog through the real modal service, with stubs for the current role and the
 * user's list of roles. The tests read the options and the Continue button from the page, then
 * check which role is stored and when the button is disabled.
 */
import { ApplicationRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { UserRole } from '../../core/records/user-role';
import { RoleService } from '../../core/session/role.service';
import { UserService } from '../../core/user/user.service';
import { VidadiModalService } from '../modal/vidadi-modal.service';
import { openRoleSelectDialog } from './role-select-dialog.component';

/**
 * Region and hub 0 stand for no particular place, so the manager's option shows the role name
 * alone.
 */
const everywhere = { id: 10, organizationId: 1, regionId: 0, hubId: 0 };
const manager: UserRole = { id: 1, roleName: 'fleetManager', orgContext: everywhere };
const tacoma: UserRole = {
  id: 2,
  roleName: 'hubAdmin',
  orgContext: { ...everywhere, id: 11, regionId: 3, hubId: 5 },
  organizationDetails: {
    hubs: [{ id: 5, name: 'Tacoma', regionId: 3 }],
    regions: [{ id: 3, name: 'Puget Sound' }],
  },
};
/**
 * These details replace Tacoma's completely, so there is no list of regions and nothing follows
 * the slash in "Tempe/".
 */
const tempe: UserRole = {
  ...tacoma,
  orgContext: { ...everywhere, id: 12, hubId: 6 },
  organizationDetails: { hubs: [{ id: 6, name: 'Tempe', regionId: 4 }] },
};

describe('openRoleSelectDialog', () => {
  // Shared by all tests and never reset. The check for exactly one call holds because only the
  // first test presses the button.
  const setUserRole = vi.fn();

  async function open(current: UserRole | null) {
    const roleService = { role: () => current, setUserRole };
    const userService = { getUserRoles: () => [manager, tacoma, tempe] };
    TestBed.configureTestingModule({
      providers: [
        { provide: RoleService, useValue: roleService },
        { provide: UserService, useValue: userService },
      ],
    });
    const closed = openRoleSelectDialog(TestBed.inject(VidadiModalService), {
      isChangeRequest: current !== null,
    });
    const settled = () => TestBed.inject(ApplicationRef).whenStable();
    await settled();
    // The dialog isn't rendered inside a test fixture, so it is looked up in the whole document.
    const button = document.querySelector<HTMLButtonElement>('button.accent');
    if (!button) throw new Error('There is no Continue.');
    return { closed, settled, button, options: [...document.querySelectorAll('mat-radio-button')] };
  }

  it('shows the place of each role, since several can have the same name', async () => {
    const { closed, settled, button, options } = await open(null);
    expect(options.map(({ textContent }) => textContent.trim())).toEqual([
      'Fleet Manager',
      'Hub AdminTacoma/Puget Sound',
      'Hub AdminTempe/',
    ]);
    options[2].querySelector('input')?.click();
    await settled();
    button.click();
    // Waits for the dialog to finish before the stored role is checked.
    await closed;
    expect(setUserRole).toHaveBeenCalledExactlyOnceWith(tempe);
  });

  // The clone equals a listed role but is another object, so the preselection can't rely on
  // identity. Id 9 matches no listed role, which leaves nothing chosen and the button disabled.
  it.each([
    ['a stored copy of a listed role', structuredClone(tacoma), false],
    ['a role that the user no longer has', { ...manager, id: 9 }, true],
  ])('begins with %s', async (_, current, disabled) => {
    const { button } = await open(current);
    expect(button.disabled).toBe(disabled);
  });
});
