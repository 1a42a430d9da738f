/*
 * Checks two rules of PartnerSignup: which agent counts after a second link, and that the offers
 * and company of one broker don't appear on the page of another. MembershipService is replaced by
 * a mock, so the second test decides what the backend answers and when.
 */
import { TestBed } from '@angular/core/testing';
import { of, Subject } from 'rxjs';
import type { MembershipReply } from '../membership/membership';
import { MembershipService } from '../membership/membership.service';
import { PartnerSignup } from './partner-signup';
import { prevalo, PROGRAMME } from './programme';

describe('PartnerSignup', () => {
  const getMembership = vi.fn();
  let signup: PartnerSignup;
  const membership = { code: 1002, name: 'Prevalo', price: 119, billingInterval: 12 };
  const reply = { responseCode: 100, membership, quote: { total: 89.5 } };

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        PartnerSignup,
        { provide: PROGRAMME, useValue: prevalo },
        { provide: MembershipService, useValue: { getMembership } },
      ],
    });
    signup = TestBed.inject(PartnerSignup);
  });

  it.each([
    ['the same broker without an agent', 1000, null, '77'],
    ['the same broker with another agent', 1000, '88', '88'],
    ['another broker', 1001, null, ''],
  ])('keeps or replaces the agent when the next link names %s', (_, brokerId, agentId, expected) => {
    signup.enter(1000, '77');
    signup.enter(brokerId, agentId);
    expect(signup.choice().agentId).toBe(expected);
  });

  it("shows nothing of the former broker on another broker's page, not even after a late reply", async () => {
    getMembership.mockReturnValue(of(reply));
    signup.enter(1000, null);
    expect(await signup.load([{ membershipCode: 1002 }])).toBe(true);
    // The Subject answers only when told to, so that enter can come between the request and its
    // reply.
    const late = new Subject<MembershipReply>();
    getMembership.mockReturnValue(late);
    // Without an argument, load repeats the requests of the former broker. enter then asks a newer
    // question, so load returns false and drops the reply.
    const loading = signup.load();
    signup.enter(1001, null);
    late.next({ ...reply, broker: { company: 'Halvoren', logoUrl: '' } });
    expect(await loading).toBe(false);
    expect(signup.choice()).toMatchObject({ allMemberships: [], companyDetails: null });
  });
});
