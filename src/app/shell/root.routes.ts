import type { Routes } from '@angular/router';
import { queryParamsGuard } from '../core/guards/query-params.guard';
import { MainComponent } from '../promo/main/main.component';
import { homeGuard } from './guards/home.guard';
import { knownUserGuard } from './guards/known-user.guard';

/**
 * The routes that every address passes through. The home page is part of the client's first file. All other pages are
 * loaded on first use.
 */
export const rootRoutes: Routes = [
  {
    path: '',
    canActivate: [knownUserGuard],
    runGuardsAndResolvers: 'always',
    children: [
      {
        path: '',
        canActivate: [queryParamsGuard],
        // A link can open the phone app while the client runs in it, and then its parameters have to be read, too.
        runGuardsAndResolvers: 'always',
        children: [
          { path: '', pathMatch: 'full', canActivate: [homeGuard], component: MainComponent },
          { path: '', loadChildren: () => import('./app.routes').then((file) => file.appRoutes) },
        ],
      },
    ],
  },
];
