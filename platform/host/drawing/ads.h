// Result codes, points, names and result buffers: how commands and editor speak to each other.
#pragma once

#include <cstdarg>

#include "platform/host/drawing/object.h"
#include "platform/host/geometry/geometry_values.h"

inline constexpr int RTNONE = 5000, RTREAL = 5001, RTPOINT = 5002, RTSHORT = 5003, RTANG = 5004, RTSTR = 5005,
                     RTENAME = 5006, RTPICKS = 5007, RTORINT = 5008, RT3DPOINT = 5009, RTLONG = 5010,
                     RTVOID = 5014, RTLB = 5016, RTLE = 5017, RTDOTE = 5018, RTNIL = 5019, RTDXF0 = 5020,
                     RTT = 5021, RTRESBUF = 5023, RTNORM = 5100, RTERROR = -5001, RTCAN = -5002,
                     RTREJ = RTERROR, RTFAIL = -5004, RTKWORD = -5005;

using ads_real = double;
using ads_point = double[3];
using ads_name = int64_t[2];  // an entity's id, or a selection set
using ads_matrix = double[4][4];
struct ads_binary {
  short clen;
  char* buf;
};

struct resbuf {
  resbuf* rbnext;
  short restype;
  union {
    double rreal;
    double rpoint[3];
    short rint;
    wchar_t* rstring;  // owned by the buffer
    int64_t rlname[2];
    int32_t rlong;
    ads_binary rbinary;
  } resval;
};

resbuf* acutNewRb(int type);
resbuf* CopyBuffer(const resbuf* item);  // that item alone, with texts of its own
void acutRelRb(resbuf* chain);           // frees the whole chain
// (type, value)... , 0 or RTNONE: texts are copied; points are ads_point; ints for shorts and longs.
resbuf* acutBuildList(int type, ...);
resbuf* BuildList(int type, va_list values);  // the same for functions with such arguments of their own
wchar_t* acutNewString(const wchar_t* text);  // made with malloc; acutDelString frees it
void acutDelString(wchar_t* text);

double acutAngle(const ads_point a, const ads_point b);  // in XY, [0, 2pi); equal points 0
void acutPolar(const ads_point p, double angle, double distance, ads_point out);
double acutDistance(const ads_point a, const ads_point b);  // in space
// In plan; bounded 1: both segments as they are, 0: endless. RTNORM or RTERROR.
int acdbInters(const ads_point a1, const ads_point a2, const ads_point b1, const ads_point b2, int bounded,
               ads_point out);
int acutWcMatch(const wchar_t* text, const wchar_t* pattern);  // RTNORM = matches

Acad::ErrorStatus acdbGetAdsName(ads_name name, AcDbObjectId id);
Acad::ErrorStatus acdbGetObjectId(AcDbObjectId& id, const ads_name name);
// An entity's data by group codes, angles in radians, points WCS; the caller frees the list. Null when it is
// gone.
resbuf* acdbEntGet(const ads_name entity);
int acdbEntMod(const resbuf* data);  // writes such a list back, whole or in part; RTNORM
// The entity that follows in its space; after null the first of model space. A reference with attributes is
// followed by them and by an end mark, whose group 0 is SEQEND. RTERROR at the end.
int acdbEntNext(const ads_name entity, ads_name next);
bool IsLongGroup(int group);  // its integers are long: rlong, not rint
