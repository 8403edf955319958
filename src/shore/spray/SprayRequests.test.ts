/*
 * Checks how `SprayRequests` counts a frame's requests and particles, through a helper that adds
 * one request and returns both running totals.
 */
import { Vector3 } from 'three';
import { expect, test } from 'vitest';
import { SprayRequests } from './SprayRequests.ts';
import { SprayKind } from './sprayKinds.ts';

const ORIGIN = new Vector3();

function ask(requests: SprayRequests, count: number) {
  requests.add(ORIGIN, ORIGIN, count, 0.01, SprayKind.DROPLET);
  return [requests.count, requests.particles];
}

test('a frame takes 32 requests, and no more particles than there are slots', () => {
  const requests = new SprayRequests(8192);
  expect(ask(requests, 0.4)).toEqual([0, 0]);
  expect(ask(requests, 0.5)).toEqual([1, 1]);
  // Counts are rounded first: 0.4 became 0 and was dropped, 0.5 became 1. With 8000 slots taken,
  // the next 500 are cut to 192.
  expect(ask(requests, 7999)).toEqual([2, 8000]);
  expect(ask(requests, 500)).toEqual([3, 8192]);
  expect(ask(requests, 500)).toEqual([3, 8192]);
  requests.clear();
  for (let i = 0; i < 33; i++) ask(requests, 1);
  expect([requests.count, requests.particles]).toEqual([32, 32]);
});
