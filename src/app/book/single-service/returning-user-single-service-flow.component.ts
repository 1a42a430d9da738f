import { Component } from '@angular/core';
import { SingleServicePage, singleServiceProviders } from './single-service-page';
import { singleServicePageParts } from './single-service-page-parts';

/** The landing page's service for signed-in customers. */
@Component({
  selector: 'app-returning-user-single-service-flow',
  imports: singleServicePageParts,
  templateUrl: './single-service-page.html',
  providers: singleServiceProviders,
})
export class ReturningUserSingleServiceFlowComponent extends SingleServicePage {}
